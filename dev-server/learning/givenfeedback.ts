import type { Call } from '../calls.ts';
import type { Tenant } from '../world.ts';

/** The feedback form about courses. */
export const courseForm = 1;

export const asksForFeedback = ({ settings }: Tenant, about = 'VORODE') =>
  [settings['chkFeedBack']].flat().some((name) => name?.toUpperCase() === about);

/** Where the world notes what a learner has answered. */
export const given = (learner: number, form: number, module: number) =>
  `feedback/${learner}/${form}/${module}`;

export const hasAnswered = ({ learner, world }: Call, form: number, module: number): boolean =>
  !!learner && world.notes.has(given(learner.id, form, module));

/** Whether the learner has told what she thinks of a course. The server writes it in one way for courses, in another for steps. */
export function feedbackOf(call: Call, course: number, done: 'Complete' | 'Submitted'): string {
  if (!asksForFeedback(call.tenant)) return '-';
  return hasAnswered(call, courseForm, course) ? done : 'Pending';
}
