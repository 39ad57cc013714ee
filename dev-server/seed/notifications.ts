type NotificationSeed = {
  readonly learner: number;
  readonly category: string;
  readonly module: string;
  readonly text: string;
  readonly days: number;
  readonly read?: boolean;
};

/** Newest first. */
export const notifications: readonly NotificationSeed[] = [
  {
    learner: 5101,
    category: 'User',
    module: 'E-Learning',
    text: '<b>Person overboard</b> is due in 12 days.',
    days: 0,
  },
  {
    learner: 5101,
    category: 'User',
    module: 'Learning Path',
    text: 'Step 3 of <b>First 90 days in the kitchen</b> is waiting for you.',
    days: 1,
  },
  {
    learner: 5101,
    category: 'User',
    module: 'E-Learning',
    text: 'New for you: <b>Wind limits on the quay</b>.',
    days: 2,
  },
  {
    learner: 5101,
    category: 'User',
    module: 'E-Learning',
    text: 'Well done: <b>Signals for crane and forklift</b> is completed.',
    days: 12,
    read: true,
  },
  {
    learner: 5101,
    category: 'User',
    module: 'E-Learning',
    text: '<b>Kitchen fires</b> has expired. You need not repeat it.',
    days: 20,
    read: true,
  },
  {
    learner: 5101,
    category: 'User',
    module: 'Learning Path',
    text: 'You joined <b>Safe on the quay</b>.',
    days: 31,
    read: true,
  },
  {
    learner: 5101,
    category: 'User',
    module: 'E-Learning',
    text: 'Your certificate for <b>Allergens: the fourteen that matter</b> is ready.',
    days: 33,
    read: true,
  },
  {
    learner: 5102,
    category: 'User',
    module: 'Learning Path',
    text: 'Welcome to <b>First 90 days in the kitchen</b>.',
    days: 6,
  },
  {
    learner: 5103,
    category: 'User',
    module: 'E-Learning',
    text: '<b>Feedback that helps</b> has a new chapter.',
    days: 3,
  },
  {
    learner: 5103,
    category: 'Manager',
    module: 'E-Learning',
    text: 'Two colleagues have not started <b>Know your exits</b>.',
    days: 1,
  },
  {
    learner: 5103,
    category: 'Manager',
    module: 'E-Learning',
    text: 'Nadia Ferreira completed <b>Signals for crane and forklift</b>.',
    days: 12,
    read: true,
  },
  {
    learner: 5201,
    category: 'User',
    module: 'E-Learning',
    text: '<b>May we quote this?</b> is due in three weeks.',
    days: 0,
  },
];
