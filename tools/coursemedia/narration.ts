/*
 * Holds the spoken texts with their timing, as plain data for the speech task of the make script,
 * which speaks them, places them in time and adds music or a chime. Helpers build the answers,
 * which share one pattern, and the ten reasons are expanded into a right and a wrong answer each.
 * The last part of a file name also names the subtitles, so it matters beyond the sound itself.
 */
import type { Tune, Voice } from './sound.ts';

/** What is said from which second on. The screens bring in their texts and pictures at these seconds. */
export interface Speech {
  /** Below `Media/eng/audio/`, without ending. */
  file: string;
  /**
   * In the order they are spoken. A number fixes a sentence to a second, for something on the
   * screen that has to match; 'then' starts it 0.35 s after the one before, however long that
   * lasted. Numbers leave no room by themselves: with sentences at 28 and 37, the first has nine
   * seconds, and a longer text would run into the second.
   */
  says: [at: number | 'then', text: string, voice?: Voice][];
  /** It lasts at least until then, because something still appears shortly before. */
  until?: number;
  /**
   * Laid under the whole length, including the time added by until.
   */
  music?: Tune;
  /** The chime of an answer, before the first word. */
  chime?: 'good' | 'bad';
}

/**
 * The chime starts at 0 and the voice at 0.6, which gives the chime a moment to itself. The text
 * follows a fixed opening, so it has to read well as a sentence of its own.
 */
const right = (file: string, text: string): Speech => ({
  file,
  says: [[0.6, `That's correct. ${text}`]],
  chime: 'good',
});
/**
 * The same pattern with the other chime. Since its text follows "That's incorrect", it has to
 * explain the matter without confirming the choice.
 */
const wrong = (file: string, text: string): Speech => ({
  file,
  says: [[0.6, `That's incorrect. ${text}`]],
  chime: 'bad',
});

/**
 * The position decides the file name: the first reason becomes right_01 and wrong_01, the tenth
 * right_10 and wrong_10. Putting one in the middle renumbers all after it. Each text is used for
 * both answers, so it has to state the fact without saying whether the listener was right.
 */
const reasons = [
  'It reaches one person, so it is personal data.',
  'The plate leads to its owner, so it is personal data.',
  'Health is personal data, and needs special care. Keep it out of the chat.',
  'A face is as good as a name, so it is personal data.',
  'It shows where a person was, so it is personal data.',
  'A total points to nobody, so it is not personal data.',
  'They are about the office, not about a person.',
  'Nobody in particular is behind it, so it is not personal data.',
  'It is confidential, but it is not about a person.',
  'An average over so many people points to none of them.',
];

/**
 * The order here decides only the order of making. A name with a folder gets subtitles, while
 * 'Disclaimer' and 'assessment' have none. Before reusing a last part such as rightFB_1 in another
 * folder, note that both sounds then end up with an empty subtitle file. An until matters only if
 * it lies later than 0.6 s after the last word.
 */
export const speeches: Speech[] = [
  {
    file: 'Disclaimer',
    says: [
      [0.4, 'This course has sound, so keep your headset or speakers on.'],
      [5, 'The people and companies in this course are made up. The habits are real.'],
      ['then', 'Press the arrow to begin.'],
    ],
    music: 'harbour',
  },
  {
    file: 'assessment',
    music: 'bright',
    says: [
      [0.4, 'Now you. Ten questions, and one picture to uncover. Every answer uncovers a piece.'],
      ['then', 'You need all ten to pass, and you can try as often as you like.'],
      ['then', 'Press Begin when you are ready.'],
    ],
  },

  {
    file: '010101-45/010101-45',
    music: 'harbour',
    until: 25.2,
    says: [
      [1, 'Maya starts her holiday tomorrow.'],
      [4, 'Her colleague Tom will look after her customers while she is away.'],
      [11, 'He asks for her password, so that he can open her files.'],
      [18, 'Should Maya give Tom her password?'],
      [23, 'Choose yes or no.'],
    ],
  },
  right(
    '010101-45/rightFB_1',
    'A password is like a signature: it belongs to one person. Maya shares the folder with Tom, and he opens it with his own sign-in.',
  ),
  wrong(
    '010101-45/wrongFB_1',
    "Whatever Tom does with her password is recorded under Maya's name. She shares the folder with him instead, and he opens it with his own sign-in.",
  ),
  {
    file: '010101-45/010101-45_2',
    music: 'curious',
    says: [
      [
        1,
        "It is the second day of Maya's holiday. She is on the beach when her phone asks: are you trying to sign in?",
      ],
      ['then', 'She has not signed in anywhere. So somebody else is trying, with her password.'],
      [16, 'She taps no and puts the phone away.'],
      [23, 'Five minutes later the question comes again. And again.'],
      ['then', 'Whoever it is does not give up.'],
      [34, 'Then a man calls. He says he is from IT, and asks her to tap yes.'],
      [41, 'Should Maya hang up and report it?'],
      [44.5, 'Choose yes or no.'],
    ],
  },
  right(
    '010101-45/rightFB_2',
    'Nobody in IT asks you to approve a sign-in. Maya hangs up, calls the service desk on the number she knows, and changes her password.',
  ),
  wrong(
    '010101-45/wrongFB_2',
    'The caller is the one who is signing in, and her yes lets him in. Maya hangs up, calls the service desk on the number she knows, and changes her password.',
  ),

  {
    file: '010101-55/010101-55',
    music: 'harbour',
    says: [
      [1, 'Which of these have you done in the last year?'],
      [5, 'Be honest, nobody else sees your answer. Tick what fits, then press Submit.'],
    ],
  },
  {
    file: '010101-55/feedback',
    says: [
      [
        0.3,
        'Most people tick at least one. Small habits like these open more doors than clever hackers do. This course has an easier way for each of them.',
      ],
    ],
  },

  {
    file: '010101-80/010101-80',
    music: 'night',
    until: 73.2,
    says: [
      [2, 'I would notice a fake call at once. Many people believe that.'],
      [9, 'This is Lena. She works in accounts.'],
      [14, 'It is Friday, ten to five. She wants to catch her train. Then the phone rings.'],
      [22, 'A friendly man is on the line.'],
      [
        28,
        'Hi Lena, Mark here, from IT. We are moving the mailboxes tonight, and yours is the last one left.',
        'caller',
      ],
      [37, 'Oh. I have to leave in five minutes. Does it take long?', 'Lena'],
      [43, "Two minutes. I'll text you a code. Just read it out to me, then you can go.", 'caller'],
      [52, 'Here it comes. Four, seven, one, nine, zero, two. All done? Then have a nice weekend!', 'Lena'],
      [64, 'Would you have noticed that this call was a trick?'],
      [71, 'Choose yes or no.'],
    ],
  },
  {
    file: '010101-80/feedback_80',
    says: [
      [
        0.3,
        'Friendly, hurried, believable: that is how it works. One sign is enough. Hang up, and call back on a number you know.',
      ],
    ],
  },

  {
    file: '010101-101-a/010101-101-a',
    music: 'bright',
    says: [
      [1, 'Personal data is anything that points to a person.'],
      [
        5,
        'Here are ten things from a normal working day. Decide for each of them whether it is personal data.',
      ],
    ],
  },
  ...reasons.flatMap((reason, i) => {
    // Counts from 1 and pads to two digits, so index 0 gives 01 and index 9 gives 10.
    const number = String(i + 1).padStart(2, '0');
    // flatMap puts the two answers straight into the surrounding list, not into a list of pairs.
    return [right(`010101-101-a/right_${number}`, reason), wrong(`010101-101-a/wrong_${number}`, reason)];
  }),

  {
    file: '010101-125/010101-125',
    music: 'curious',
    says: [
      [
        0.3,
        'You sent a customer list to the wrong address. It is deleted, says the other side. Do you still report it?',
      ],
      ['then', 'Choose yes or no.'],
    ],
  },
  right(
    '010101-125/rightFB_1',
    'You cannot see whether it is really gone. The data protection team can, and an early report keeps a small mistake small.',
  ),
  wrong(
    '010101-125/wrongFB_1',
    'You cannot see whether it is really gone. Report it at once: the data protection team decides what comes next, and the time for it is short.',
  ),

  {
    file: '010101-155/010101-155',
    music: 'harbour',
    says: [
      [0.5, 'One last thing.'],
      [2, 'Read the three sentences, tick the box, and press Submit. Then the assessment begins.'],
    ],
  },
];
