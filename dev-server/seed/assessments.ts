import type { AssessmentSeed, ResultSeed } from './quizzes.ts';

/** Between them they show every type of question, clock and result. */
export const harbourAssessments: readonly AssessmentSeed[] = [
  {
    id: 901,
    topic: 3,
    inCourse: true,
    name: 'What do you know already?',
    text: 'Three questions before the course. Nothing depends on them.',
    pass: 0,
    passed: 'Thank you. Now follow the crate of fish.',
    questions: [
      { ask: 'How cold may fresh fish be at most when it arrives?', one: ['2 °C', '5 °C', '8 °C'] },
      {
        ask: 'Where does raw meat go in the fridge?',
        one: ['Below what is ready to eat', 'On top', 'Wherever there is room'],
      },
      {
        ask: 'How long may a delivery stand on the ramp?',
        one: ['Fifteen minutes', 'One hour', 'Until the paperwork is done'],
      },
    ],
  },
  {
    id: 902,
    topic: 3,
    inCourse: true,
    name: 'Cold chain final test',
    text: 'Five moments in which the temperature is yours to keep.',
    clock: { minutes: 8 },
    report: true,
    shuffled: true,
    passed: 'The crate arrived cold. Well done.',
    questions: [
      {
        ask: 'You measure a delivery of fish. Where do you put the probe?',
        one: ['Between two boxes', 'In the air of the lorry', 'Into the ice'],
      },
      {
        ask: 'The fridge failed at night, nobody knows when. What happens to the fish?',
        one: ['It is thrown away', 'It is cooked well and sold', 'It is cooled down again'],
      },
      {
        ask: 'Which of these are fine on the pass?',
        right: ['Soup at 66 °C', 'Salad at 4 °C'],
        wrong: ['Stew at 55 °C', 'Cream cake at 9 °C'],
      },
      { ask: 'What stands on the lowest shelf?', one: ['Raw chicken', 'Salad', 'Cooked rice', 'Cheese'] },
      {
        ask: 'Above which temperature does hot food stay safe?',
        typed: { 'Degrees Celsius': ['63', '63 °c', 'sixty-three'] },
      },
    ],
  },
  {
    id: 911,
    topic: 3,
    name: 'Kitchen safety check',
    text: 'Ten questions that every station answers once a year. You need it for your first 90 days.',
    picture: 'plates',
    mandatory: true,
    certificate: true,
    clock: { minutes: 10 },
    report: true,
    passed: 'Your station is in good hands. The certificate waits on the page of this assessment.',
    failed: 'Read the kitchen rules by the door once more. You can try again at any time.',
    questions: [
      {
        ask: 'You walk behind a colleague who carries a pan. What do you say?',
        one: ['“Behind”', '“Careful”', 'Nothing: they know', '“Excuse me”'],
      },
      {
        ask: 'A pan of fat is on fire. What do you do first?',
        one: ['Lid on, heat off', 'Pour water on it', 'Carry it outside', 'Open a window'],
      },
      {
        ask: 'How does a knife get to the sink?',
        one: ['In your hand, and it stays out of the water', 'Into the water', 'On a stack of plates'],
      },
      {
        ask: 'You cut your finger. What now?',
        one: ['Stop, show it, blue plaster, go on', 'Rinse and go on', 'Pull a glove over it'],
      },
      {
        ask: 'Which board is for raw fish?',
        one: ['The blue one', 'The green one', 'The yellow one', 'Any clean one'],
      },
      {
        ask: 'There is water on the floor in front of the dishwasher. Whose job is it?',
        one: ['Yours: you saw it', 'The dishwasher’s', 'The cleaning team’s'],
      },
      {
        ask: 'How long do you wash your hands?',
        one: ['Twenty seconds, thumbs included', 'Five seconds', 'Until the soap is gone'],
      },
      {
        ask: 'The plates in the picture are served together. Why do they stand apart?',
        show: '/pictures/plates.svg',
        one: ['One guest has an allergy', 'They are too hot', 'One is for the crew'],
      },
      {
        ask: 'When do you change gloves?',
        one: ['With every new task', 'Once an hour', 'When they tear'],
      },
      {
        ask: 'The gas alarm rings. Who may use the light switch?',
        one: ['Nobody', 'The shift lead', 'Whoever is nearest'],
      },
    ],
  },
  {
    id: 912,
    topic: 3,
    name: 'Allergens on the menu',
    text: 'Four dishes, all on one page. Tick everything that a guest must know.',
    certificate: true,
    page: 4,
    report: true,
    questions: [
      {
        ask: 'Fish soup with a spoon of cream and toasted bread',
        right: ['Fish', 'Milk', 'Cereals with gluten'],
        wrong: ['Lupin', 'Mustard'],
      },
      {
        ask: 'Chicken satay',
        right: ['Peanuts', 'Soybeans'],
        wrong: ['Celery', 'Molluscs', 'Eggs'],
      },
      {
        ask: 'Green salad with the house dressing',
        right: ['Mustard', 'Sulphites'],
        wrong: ['Fish', 'Nuts'],
      },
      {
        ask: 'Chocolate mousse',
        right: ['Eggs', 'Milk'],
        wrong: ['Sesame', 'Crustaceans', 'Celery'],
      },
    ],
  },
  {
    id: 913,
    topic: 3,
    name: 'Reading the fridge log',
    text: 'Type the numbers as you would write them into the log. Two attempts, then the training desk helps.',
    attempts: 2,
    counts: 'Latest Attempt Score',
    questions: [
      {
        ask: 'At 06:00 the display shows 4 °C, at 09:00 it shows 7 °C. By how much did it warm up?',
        typed: { 'Degrees Celsius': ['3', '3 °c', 'three'] },
      },
      {
        ask: 'The door stood open from 13:50 to 14:15. What do you write?',
        typed: { Minutes: ['25', '25 minutes', 'twenty-five'], 'Your action': ['closed', 'door closed'] },
      },
    ],
  },
  {
    id: 914,
    topic: 2,
    name: 'Signs that save you',
    text: 'Twenty seconds for each sign. Your choice takes you to the next one.',
    picture: 'exit',
    mandatory: true,
    clock: { each: 20 },
    moves: 'by itself',
    questions: [
      {
        ask: 'Where do you go when the alarm rings?',
        one: [
          ['This way', '/pictures/exit.svg'],
          ['This way', '/pictures/sign-extinguisher.svg'],
          ['This way', '/pictures/sign-firstaid.svg'],
        ],
      },
      {
        ask: 'A colleague has fainted. Which sign leads you to what you need?',
        one: [
          ['First', '/pictures/sign-firstaid.svg'],
          ['Second', '/pictures/lifebuoy.svg'],
          ['Third', '/pictures/sign-extinguisher.svg'],
        ],
      },
      {
        ask: 'A paper bin burns. What do you look for?',
        one: [
          ['First', '/pictures/sign-extinguisher.svg'],
          ['Second', '/pictures/exit.svg'],
          ['Third', '/pictures/sign-firstaid.svg'],
        ],
      },
    ],
  },
  {
    id: 915,
    topic: 2,
    name: 'Which extinguisher? Quick round',
    text: 'Watch, decide, go on. Each question has its own time, and there is no way back.',
    clock: { mostly: 30 },
    moves: 'in line',
    result: -2,
    report: true,
    questions: [
      {
        ask: 'Watch the film. What does it say about a pan of fat?',
        seconds: 60,
        show: '/media/extinguishers.mp4',
        one: ['Lid or blanket, never water', 'Foam', 'Powder, from two metres'],
      },
      {
        ask: 'A switchboard smokes.',
        seconds: 15,
        one: ['Powder or CO₂', 'Water', 'A wet blanket'],
      },
      { ask: 'A stack of pallets burns on the quay.', one: ['Water', 'CO₂', 'A lid'] },
    ],
  },
  {
    id: 916,
    topic: 61,
    name: 'Match the signal',
    text: 'Arm signals for crane and forklift: bring each one together with what the driver does.',
    report: true,
    questions: [
      {
        ask: 'What does the driver do?',
        marks: 2,
        pairs: {
          'Both arms out, palms down': 'Stops',
          'One arm up, hand circling': 'Lifts',
          'One arm down, hand circling': 'Lowers',
        },
      },
      {
        ask: 'Who may give which signal?',
        pairs: { '“Stop”': 'Anybody', '“Lift”': 'The one signaller', '“Lower”': 'The one signaller' },
      },
    ],
  },
  {
    id: 917,
    topic: 4,
    name: 'A guest complains',
    text: 'Two letters to answer in your own words. Your shift lead reads them within a week.',
    questions: [
      {
        ask: 'A guest writes: “The cabin was cold all night, and nobody came.” Write the first three sentences of your answer.',
        marks: 5,
        essay: 'answer',
        shortest: 40,
        longest: 600,
      },
      {
        ask: 'What do you offer, and when do you call back?',
        marks: 5,
        essay: 'answer',
        longest: 400,
      },
    ],
  },
  {
    id: 918,
    topic: 5,
    name: 'Shift lead case study',
    text: 'One morning, three decisions and a plan. A colleague marks the plan.',
    clock: { minutes: 45 },
    questions: [
      {
        ask: 'Two people call in sick, a ferry comes early. What do you decide first?',
        marks: 2,
        one: ['Who is safe to work where', 'Who is to blame', 'Who works longer today'],
      },
      {
        ask: 'Which of these can wait until the afternoon?',
        marks: 2,
        attachment: ['/media/rota-swaps.docx', 'Rules for swapping a shift'],
        right: ['The rota for next month', 'The order of new vests'],
        wrong: ['The briefing', 'The mooring lines at berth 4'],
      },
      {
        ask: 'Write the plan for this morning, as you would pin it to the board.',
        marks: 6,
        attachment: ['/media/assembly-points.png', 'Map of the site'],
        essay: 'case study',
        shortest: 100,
        longest: 2000,
      },
    ],
  },
  {
    id: 919,
    topic: 1,
    name: 'Data protection, yearly check',
    text: 'Three subjects, and each needs its own share of right answers. Results come for everybody on the same day.',
    mandatory: true,
    pass: 60,
    clock: { minutes: 15 },
    result: 9,
    categories: { 'What is personal': 50, 'Passing it on': 50, 'When something slips': 60 },
    questions: [
      {
        ask: 'Which of these is personal data?',
        category: 'What is personal',
        level: 'Easy',
        one: ['A cabin number with a date', 'The number of guests', 'The menu of last Sunday'],
      },
      {
        ask: 'Which of these lead to one person?',
        category: 'What is personal',
        level: 'Tricky',
        right: ['A number plate', 'A voice on the answering machine'],
        wrong: ['The average age on board', 'The colour of the ferry'],
      },
      {
        ask: 'A supplier asks for the crew list. What do you ask back?',
        category: 'Passing it on',
        level: 'Easy',
        one: ['What they need it for', 'Which format they like', 'Nothing: they are a partner'],
      },
      {
        ask: 'What does the staff notice say about certificates? How long do we keep them?',
        category: 'Passing it on',
        level: 'Tricky',
        attachment: ['/media/privacy-notice.pdf', 'Privacy notice for staff'],
        typed: { Years: ['10', 'ten', '10 years', 'ten years'] },
      },
      {
        ask: 'You sent a passenger list to the wrong address. What comes first?',
        category: 'When something slips',
        level: 'Easy',
        one: ['Call the data desk', 'Ask the receiver to delete it', 'Wait whether somebody notices'],
      },
      {
        ask: 'Listen to the call. By when does the guest hear from us?',
        category: 'When something slips',
        level: 'Tricky',
        show: '/media/guest-data-call.mp3',
        one: ['Within thirty days', 'Within a day', 'Within half a year'],
      },
    ],
  },
  {
    id: 920,
    topic: 5,
    name: 'How well do we brief?',
    text: 'Your honest view, without marks. The training desk reads the sum of all answers, not yours.',
    result: 'never',
    counts: 'First Attempt Score',
    questions: [
      {
        ask: 'How often does your day begin with a briefing?',
        inOrder: true,
        one: ['Every day', 'Most days', 'Rarely', 'Never'],
      },
      {
        ask: 'After it I know what could go wrong today.',
        inOrder: true,
        one: ['Yes', 'Partly', 'No'],
      },
    ],
  },
  {
    id: 921,
    topic: 62,
    name: 'Tide table, harbour licence',
    text: 'The test of the harbour authority, in its old form. The average of your attempts counts.',
    picture: 'lifebuoy',
    certificate: true,
    clock: { minutes: 5 },
    result: 'old',
    report: true,
    counts: 'Average Score',
    questions: [
      {
        ask: `<p><img src="/media/cranes-at-dusk.jpg" width="3000" height="1125" alt="The berth at dusk"></p>
<table border="1" cellpadding="8"><tr><th>Berth 2</th><th>High water</th><th>Height</th><th>Low water</th><th>Height</th><th>High water</th><th>Height</th><th>Low water</th><th>Height</th></tr>
<tr><td>Wednesday</td><td>03:28</td><td>3.4 m</td><td>09:41</td><td>0.7 m</td><td>15:52</td><td>3.3 m</td><td>22:03</td><td>0.8 m</td></tr>
<tr><td>Thursday</td><td>04:15</td><td>3.3 m</td><td>10:30</td><td>0.8 m</td><td>16:41</td><td>3.2 m</td><td>22:52</td><td>0.9 m</td></tr></table>
<p>It is Thursday noon. When is the next low water?</p>`,
        one: ['At 22:52', 'At 16:41', 'At 10:30'],
      },
      {
        ask: 'The table says 3.2 m, the ferry needs 2.5 m and half a metre to spare. Can it berth?',
        one: ['Yes', 'No', 'Only at night'],
      },
    ],
  },
  {
    id: 922,
    topic: 2,
    name: 'Kitchen fires, spring round',
    text: 'Closed at the end of spring.',
    mandatory: true,
    expired: true,
    starts: -200,
    questions: [{ ask: 'What puts out a pan of fat?', one: ['A lid', 'Water'] }],
  },
  {
    id: 923,
    topic: 3,
    name: 'Pest watch, spring round',
    text: 'Closed at the end of spring.',
    expired: true,
    starts: -210,
    questions: [{ ask: 'One mouse seen. How many are there?', one: ['About ten', 'One'] }],
  },
  {
    id: 924,
    topic: 4,
    name: 'Guests who need a hand: quick check',
    text: 'Ramps, hearing loops and the question that is always right.',
    questions: [
      {
        ask: 'A guest in a wheelchair arrives with a friend. Whom do you ask how you can help?',
        one: ['The guest', 'The friend', 'Nobody: you just push'],
      },
    ],
  },
  {
    id: 931,
    topic: 8,
    name: 'Pool rules for staff',
    text: 'For everybody who wants to swim after work. Pass it, and the pool is yours on Tuesdays.',
    offered: true,
    questions: [
      { ask: 'Who watches the pool on Tuesdays?', one: ['The lifeguard on duty', 'Whoever comes first'] },
      { ask: 'You are alone. May you swim?', one: ['No', 'Yes, in the shallow part'] },
    ],
  },
];

/** Where the learners stand at the start. */
export const resultSeeds: readonly ResultSeed[] = [
  { learner: 5101, assessment: 901, attempts: [[30, 67]] },
  {
    learner: 5101,
    assessment: 912,
    attempts: [
      [40, 50],
      [33, 100],
    ],
  },
  {
    learner: 5101,
    assessment: 913,
    attempts: [
      [12, 0],
      [11, 50],
    ],
  },
  { learner: 5101, assessment: 914, attempts: [[20, 67]] },
  { learner: 5101, assessment: 917, attempts: [[3, 0]] },
  { learner: 5101, assessment: 919, attempts: [[2, 83]] },
  { learner: 5101, assessment: 923, attempts: [], comment: 'I was on parental leave until May.' },
  { learner: 5101, assessment: 924, attempts: [[40, 100]], equivalent: true },
  { learner: 5102, assessment: 917, attempts: [[4, 85]], reviewed: true },
];
