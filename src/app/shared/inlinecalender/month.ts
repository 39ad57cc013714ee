/** The trainings of one day. */
export interface TrainingDay {
  /** The day of the month stands before the first "/". */
  readonly DateOfTraining: string;
  readonly Training: readonly {
    readonly TrainingName: string;
    readonly TrainingStatus: string;
    readonly EquivalentStatus?: string | null;
  }[];
}

export type Dot = 'green' | 'red' | 'black' | 'orange' | 'yellow';

export const monthNames = [
  'JANUARY',
  'FEBRAUARY',
  'MARCH',
  'APRIL',
  'MAY',
  'JUNE',
  'JULY',
  'AUGUST',
  'SEPTEMBER',
  'OCTOBER',
  'NOVEMBER',
  'DECEMBER',
];

/** The month's days in full weeks from Sunday on, with those of the months around it. Six weeks where it can be. */
export function daysOf(year: number, month: number) {
  const first = new Date(year, month, 1).getDay();
  const last = new Date(year, month + 1, 0);
  const before = new Date(year, month, 0).getDate();
  const after = 6 - last.getDay();
  const isShort = first + last.getDate() + after < 36;
  return {
    daysInLastMonth: run(before - first + 1, before),
    daysInThisMonth: run(1, last.getDate()),
    daysInNextMonth: run(1, isShort ? after + 7 : after),
  };
}

const run = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, at) => from + at);

/** The names of a day's trainings, and one dot for each way in which they stand. */
export function trainingsOn(day: number, data: readonly TrainingDay[]) {
  const trainings = data
    .filter(({ DateOfTraining }) => Number(DateOfTraining.split('/')[0]) === day)
    .flatMap(({ Training }) => Training);
  const dots = trainings.map(({ TrainingStatus, EquivalentStatus }): Dot | undefined => {
    if (EquivalentStatus === 'EquivalentAttended') return 'yellow';
    if (TrainingStatus === 'No Response') return 'orange';
    return DOTS[TrainingStatus.toUpperCase()];
  });
  return {
    names: trainings.map(({ TrainingName }) => TrainingName),
    dots: [...new Set(dots)].filter((dot) => dot !== undefined),
  };
}

const DOTS: Readonly<Record<string, Dot | undefined>> = {
  ACCEPTED: 'green',
  REJECTED: 'red',
  CANCELLED: 'black',
};
