import { lowerCase } from '../../../../learning/courses/course';

/** Where a learner stands in an assessment. */
export interface AssessState {
  /** Also that of the counter's box in the page. */
  readonly id: 'notstartedcheck' | 'undereval' | 'failed' | 'passed' | 'notdeclared';
  /** As the server writes it. */
  readonly status: string;
  readonly name: string;
  /** Chooses colour and icon. */
  readonly state: 'not-started' | 'in-progress' | 'failed' | 'completed';
  /** Its counter shows only while it counts something. */
  readonly isRare?: true;
}

export const STATES: readonly AssessState[] = [
  { id: 'notstartedcheck', status: 'Not Started', name: 'NOTSTARTED', state: 'not-started' },
  {
    id: 'undereval',
    status: 'Under evaluation',
    name: 'UNDEREVALUATION',
    state: 'in-progress',
    isRare: true,
  },
  { id: 'failed', status: 'Failed', name: 'FAILED', state: 'failed' },
  { id: 'passed', status: 'Passed', name: 'PASSED', state: 'completed' },
  { id: 'notdeclared', status: 'Not Declared', name: 'NOTDECLARED', state: 'in-progress', isRare: true },
];

/** The state of a status, whatever its letter case unless it must be written exactly. */
export function stateOf(status: string | undefined, isExact = false): AssessState | undefined {
  const text = lowerCase(status);
  // Somebody who has done something equal need not take the test.
  if (text.replace(' ', '') === 'equivalentcompleted') return STATES.find(({ id }) => id === 'passed');
  return STATES.find((state) => (isExact ? state.status === status : lowerCase(state.status) === text));
}
