/** People who can sign in. `about` tells which case somebody stands for. */
export type LearnerSeed = {
  readonly id: number;
  readonly tenant: number;
  readonly userCode: string;
  /** Signs the learner's requests. */
  readonly password: string;
  /** What the learner types where the organisation's directory knows them. */
  readonly directoryPassword?: string;
  readonly firstName: string;
  readonly lastName: string;
  readonly about: string;
  readonly userType?: string;
  readonly mobile?: string;
  /** Below the organisation's address. */
  readonly photo?: string;
  /** Another address than user code and host name: two people may share one. */
  readonly email?: string;
  readonly state?:
    | 'locked'
    | 'deactivated'
    | 'password expired'
    | 'too many sessions'
    | 'must set a password'
    | 'not confirmed';
  /** What the organisation asks of everybody, such as the department; "-" where the answer is missing. */
  readonly masters?: Readonly<Record<string, string>>;
  readonly isManager?: boolean;
};

export const learners: readonly LearnerSeed[] = [
  {
    id: 5101,
    tenant: 41,
    userCode: 'nadia.ferreira',
    password: 'quay-side-26',
    firstName: 'Nadia',
    lastName: 'Ferreira',
    mobile: '+351 912 555 014',
    about: 'Ordinary learner in the middle of her courses',
  },
  {
    id: 5102,
    tenant: 41,
    userCode: 'amara.osei',
    password: 'north-pier-08',
    firstName: 'Amara',
    lastName: 'Osei',
    photo: '/pictures/amara.svg',
    about: 'Second ordinary learner, started last week',
  },
  {
    id: 5103,
    tenant: 41,
    userCode: 'leena.koskinen',
    password: 'chart-room-51',
    firstName: 'Leena',
    lastName: 'Koskinen',
    userType: 'Administrator',
    isManager: true,
    about: 'Administrator',
  },
  {
    id: 5104,
    tenant: 41,
    userCode: 'piotr.zielinski',
    password: 'sunshine',
    firstName: 'Piotr',
    lastName: 'Zieliński',
    email: 'warehouse@harbour.example',
    about: 'Password too weak for the rules',
  },
  {
    id: 5105,
    tenant: 41,
    userCode: 'mei.tanaka',
    password: 'old-anchor-17',
    firstName: 'Mei',
    lastName: 'Tanaka',
    state: 'password expired',
    about: 'Password expired',
  },
  {
    id: 5106,
    tenant: 41,
    userCode: 'oskar.lind',
    password: 'slack-tide-33',
    firstName: 'Oskar',
    lastName: 'Lind',
    state: 'locked',
    about: 'Account locked',
  },
  {
    id: 5107,
    tenant: 41,
    userCode: 'farid.haddad',
    password: 'last-ferry-90',
    firstName: 'Farid',
    lastName: 'Haddad',
    state: 'deactivated',
    about: 'Account deactivated',
  },
  {
    id: 5108,
    tenant: 41,
    userCode: 'rosa.marin',
    password: 'four-ropes-44',
    firstName: 'Rosa',
    lastName: 'Marín',
    email: 'warehouse@harbour.example',
    state: 'too many sessions',
    about: 'Signed in on too many devices',
  },
  {
    id: 5109,
    tenant: 41,
    userCode: 'ivo.petrov',
    password: 'first-day-01',
    firstName: 'Ivo',
    lastName: 'Petrov',
    state: 'must set a password',
    about: 'First day: must choose a password before anything else',
  },
  {
    id: 5110,
    tenant: 41,
    userCode: 'łukasz.żak',
    password: 'deep-water-29',
    firstName: 'Łukasz',
    lastName: 'Żak',
    about: 'User name with letters beyond Western Europe',
  },
  {
    id: 5201,
    tenant: 57,
    userCode: 'edith.marlow',
    password: 'blue-pencil-7',
    firstName: 'Edith',
    lastName: 'Marlow',
    about: 'Ordinary learner of the second organisation',
  },
  {
    id: 5202,
    tenant: 57,
    userCode: 'rowan.teague',
    password: 'second-proof-8',
    firstName: 'Rowan',
    lastName: 'Teague',
    isManager: true,
    about: 'Manager at the second organisation: owes feedback about a colleague',
  },
  {
    id: 5301,
    tenant: 63,
    userCode: 'layla.nasser',
    password: 'white-dhow-12',
    firstName: 'ليلى',
    lastName: 'ناصر',
    about: 'Learner whose organisation starts in Arabic',
  },
  {
    id: 5401,
    tenant: 71,
    userCode: 'hana.novak',
    password: 'green-lamp-62',
    firstName: 'Hana',
    lastName: 'Novák',
    about: 'Two-factor: a one-time password follows (see /__dev/mail)',
  },
  {
    id: 5501,
    tenant: 78,
    userCode: 'sam.whitlock',
    password: 'spiral-stair-5',
    firstName: 'Sam',
    lastName: 'Whitlock',
    about: 'Organisation with a single module and no menu',
  },
  {
    id: 5701,
    tenant: 97,
    userCode: 'astrid.holm',
    password: 'polar-night-19',
    firstName: 'Astrid',
    lastName: 'Holm',
    about: 'Known to the other systems too: work account, Microsoft, LinkedIn',
  },
  {
    id: 5702,
    tenant: 97,
    userCode: 'tomas.berg',
    password: 'snow-plough-73',
    firstName: 'Tomas',
    lastName: 'Berg',
    state: 'locked',
    about: 'Known to the other systems, but locked here',
  },
  {
    id: 5703,
    tenant: 97,
    userCode: 'liv.aasen',
    password: 'k4Vq9ZtR2mXw',
    directoryPassword: 'midnight-sun-21',
    firstName: 'Liv',
    lastName: 'Aasen',
    about: 'Known to the organisation’s directory, which keeps her password to itself',
  },
  {
    id: 5801,
    tenant: 84,
    userCode: 'tess.holloway',
    password: 'fresh-catch-19',
    firstName: 'Tess',
    lastName: 'Holloway',
    about: 'May buy courses: "Swimming after work" stands beside those of its topic',
  },
];
