/** What learners have asked their support desks. */
export type Department = {
  readonly id: number;
  readonly name: string;
  /** What the desk writes back: the first time, and from then on. */
  readonly answers: readonly [string, string];
};

export const departments: readonly Department[] = [
  {
    id: 1,
    name: 'E-learning',
    answers: [
      'Thank you for telling us. We are trying the same page here and write to you by tomorrow noon. Your progress is safe meanwhile.\n\nTomás, e-learning',
      'Thanks, that helps. We have mended it: please open the course again and go on where you stopped.\n\nTomás, e-learning',
    ],
  },
  {
    id: 2,
    name: 'Certificates',
    answers: [
      'We are checking this with the people team. Certificates that change are sent to you again by themselves.\n\nIngrid, certificates',
      'Done. You find the new certificate with the course.\n\nIngrid, certificates',
    ],
  },
  {
    id: 3,
    name: 'Classroom training',
    answers: [
      'We are asking the trainer and come back to you today.\n\nLeena, classroom training',
      'That is arranged. You get a new invitation in a minute.\n\nLeena, classroom training',
    ],
  },
];

/** Organisations with the small support form have one desk for everything. */
export const oneDesk: Department = {
  id: 9,
  name: 'Training desk',
  answers: [
    'Thank you. One of us looks into it and calls you back today.\n\nYour training desk',
    'Thanks for the details. It should work again now.\n\nYour training desk',
  ],
};

type EntrySeed = {
  readonly from: 'learner' | 'desk';
  readonly days: number;
  readonly time: string;
  readonly text: string;
  /** Below the organisation's address. */
  readonly file?: string;
};
export type TicketSeed = {
  readonly id: number;
  readonly learner: number;
  readonly department: number;
  readonly subject: string;
  readonly entries: readonly EntrySeed[];
  /** How many days ago the learner has closed it. */
  readonly closed?: number;
};

/** Newest first. */
export const tickets: readonly TicketSeed[] = [
  {
    id: 418,
    learner: 5101,
    department: 1,
    subject: 'The cold chain course stops at page 14',
    entries: [
      {
        from: 'learner',
        days: 2,
        time: '16:48',
        text: 'On page 14 of “Cold chain from ship to shelf” nothing happens when I press Next. I have tried it on two computers.',
        file: '/pictures/plates.svg',
      },
      {
        from: 'desk',
        days: 1,
        time: '09:12',
        text: 'Good morning Nadia, we see it too: the page waits for a sound that is missing. Could you tell us which browser you use?\n\nTomás, e-learning',
      },
    ],
  },
  {
    id: 397,
    learner: 5101,
    department: 2,
    subject: 'My certificate shows my old surname',
    entries: [
      {
        from: 'learner',
        days: 6,
        time: '11:05',
        text: 'I have married in May. My certificate for “Allergens: the fourteen that matter” still has my old name.',
      },
    ],
  },
  {
    id: 356,
    learner: 5101,
    department: 3,
    subject: 'The first-aid workshop clashes with my shift',
    entries: [
      {
        from: 'learner',
        days: 11,
        time: '08:30',
        text: 'I work until 14:00 that day. Is there a place in another group?',
      },
      {
        from: 'desk',
        days: 9,
        time: '09:41',
        text: 'There is one the week after, also on a Thursday. Shall we move you there?\n\nLeena, classroom training',
      },
    ],
  },
  {
    id: 302,
    learner: 5101,
    department: 1,
    subject: 'No sound in “First impressions”',
    entries: [
      { from: 'learner', days: 40, time: '13:20', text: 'The film runs, but I hear nothing.' },
      {
        from: 'desk',
        days: 39,
        time: '10:02',
        text: 'The player may be muted: there is a small loudspeaker below the film. Does that help?\n\nTomás, e-learning',
        file: '/media/learner-guide.pdf',
      },
    ],
    closed: 38,
  },
  {
    id: 274,
    learner: 5101,
    department: 3,
    subject: 'Where do I see my workshop hours?',
    entries: [
      { from: 'learner', days: 66, time: '17:55', text: 'I need them for my yearly talk.' },
      {
        from: 'desk',
        days: 65,
        time: '08:15',
        text: 'We have mailed you the list.\n\nLeena, classroom training',
      },
    ],
    closed: 64,
  },
  {
    id: 411,
    learner: 5201,
    department: 9,
    subject: 'The style quiz counts “proof-read” as wrong',
    entries: [
      {
        from: 'learner',
        days: 3,
        time: '10:26',
        text: 'Our own house style has the hyphen. Could somebody look at question 7?',
      },
    ],
  },
  {
    id: 415,
    learner: 5301,
    department: 1,
    subject: 'لا يعمل الفيديو في الدرس الثالث',
    entries: [{ from: 'learner', days: 2, time: '09:10', text: 'الشاشة سوداء لكن الصوت يعمل.' }],
  },
];
