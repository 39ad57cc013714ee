/** What a search finds beside courses, assessments, paths and documents. */
export const mostSearched = ['tide table', 'allergens', 'rota'];

export const trainings = [
  {
    id: 801,
    name: 'First aid at work',
    text: 'One day in the old customs house, with practice on a dummy.',
    days: 9,
    time: '09:00:00',
  },
  {
    id: 802,
    name: 'Fire drill on the quay',
    text: 'We empty a real extinguisher. Bring old clothes.',
    days: 23,
    time: '13:30:00',
  },
];

export const questions = [
  {
    id: 901,
    ask: 'How long is my food safety certificate valid?',
    answer: 'Two years. Four weeks before the end you get the refresher course by yourself.',
  },
  {
    id: 902,
    ask: 'Do courses count as working time?',
    answer: 'Yes. Agree with your shift leader when you take them.',
  },
  {
    id: 903,
    ask: 'What do I do when a fire alarm rings during a course?',
    answer: 'Leave at once. Your progress is safe, and the course goes on where you stopped.',
  },
];
