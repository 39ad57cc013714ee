export const documentTopics: readonly (readonly [id: number, name: string])[] = [
  [1, 'For your first days'],
  [2, 'Safety'],
  [3, 'Good to know'],
];

/** `age` is in days, `size` in MB. The files lie in `dev-server/media`. */
export const documents = [
  {
    id: 1201,
    topic: 1,
    name: 'Learner guide',
    file: 'learner-guide.pdf',
    size: 0.1,
    age: 40,
    colleagues: 210,
  },
  {
    id: 1202,
    topic: 1,
    name: 'How to swap a shift',
    file: 'rota-swaps.docx',
    size: 0.1,
    age: 12,
    colleagues: 96,
  },
  {
    id: 1203,
    topic: 2,
    name: 'Assembly points',
    file: 'assembly-points.png',
    size: 0.1,
    age: 75,
    colleagues: 154,
  },
  {
    id: 1204,
    topic: 2,
    name: 'Extinguishers in one minute',
    file: 'extinguishers.mp4',
    size: 0.2,
    age: 30,
    colleagues: 88,
  },
  {
    id: 1205,
    topic: 3,
    name: 'Privacy notice',
    file: 'privacy-notice.pdf',
    size: 0.1,
    age: 200,
    colleagues: 61,
  },
  {
    id: 1206,
    topic: 3,
    name: 'A night at the harbour',
    file: 'harbour-night.mp3',
    size: 0.4,
    age: 9,
    colleagues: 23,
  },
];
