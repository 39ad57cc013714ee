import type { Id } from '../../../../learning/courses/course';
import type { MasterLearningPath, MasterLPStep } from '../../../../learning/path/learningpath';
import { rowsOf, withoutNulls } from '../../../../model/rowsof';

/** A step in its place on the screen. A step that is a path itself holds that path's steps once it was opened. */
export interface PathNode {
  readonly step: MasterLPStep;
  readonly level: 0 | 1 | 2;
  /**
   * The path that holds the step, and the one that the server takes for its parent: 0 in the outermost path, the nested
   * path itself in the first one below.
   */
  readonly pathId: Id;
  readonly parentLPID: Id;
  readonly isStepCompleted: boolean;
  /** It asks for nothing and opens the next step, but the learner has not begun it. */
  readonly isUntouched: boolean;
  /** The path's percentage, which the server works out, is not behind its steps. */
  readonly isCounted: boolean;
  /** The path's progress reaches it. */
  readonly stepActive: boolean;
  /** It can be taken now in the order of the path. */
  readonly linearActive: boolean;
  readonly children?: readonly PathNode[];
}

export const plain = (text: unknown) =>
  String(text ?? '')
    .toLowerCase()
    .replace(/\s/g, '');

export const isNested = ({ Step }: MasterLPStep): boolean => plain(Step) === 'learningpath';

/** Whether a step may be left out for now: it is over, or stays closed, and the path does not insist on it. */
export function isSkipped(step: MasterLPStep): boolean {
  const availability = plain(step.Availability);
  return (
    (!!step.skip_If_Expire && availability === 'expired') ||
    (!!step.skip_If_Locked && availability === 'locked')
  );
}

/** Whether the step's condition is met. One about feedback looks at that, and not at the step's own status. */
export function chkStepCompleted(step: MasterLPStep, status = ''): boolean {
  if (isSkipped(step)) return true;
  const condition = plain(step.Condition);
  const now = plain(condition.includes('feedback') ? step.FeedBack : status || step.ModuleStatus);
  if (!now || !condition || condition.includes(now) || condition.includes('notstarted')) return true;
  if (condition.includes('feedbacksubmitted')) return now === 'submitted';
  return ['completed', 'equivalentcompleted', 'passed'].includes(now);
}

/**
 * Numbers may come as texts, and null stands for nothing. Steps whose last day has gone are expired, whatever the server
 * says; it writes days as the learner's profile wants them.
 */
export const readablePath = (
  path: MasterLearningPath,
  dateFormatId: string,
  now = new Date(),
): MasterLearningPath => ({
  ...path,
  Percentage: Number(path.Percentage) || 0,
  StepDetails: rowsOf<MasterLPStep>(path.StepDetails)
    .map(withoutNulls)
    .map((step) =>
      isPast(step.ModuleExpiry, dateFormatId, now) ? { ...step, Availability: 'EXPIRED' } : step,
    ),
});

/** The learner chooses whether the day comes first (1), or the year (2), or the month. */
function isPast(text: string | undefined, dateFormatId: string, now: Date): boolean {
  const parts = /^\s*(\d{1,4})[/-](\d{1,2})[/-](\d{1,4})/
    .exec(text ?? '')
    ?.slice(1)
    .map(Number);
  if (!parts) return false;
  const [one, two, three] = parts;
  const [year, month, day] =
    one > 31 ? parts : ['1', ''].includes(dateFormatId) ? [three, two, one] : [three, one, two];
  return new Date(year, month - 1, day) < new Date(now.getFullYear(), now.getMonth(), now.getDate());
}

const isBegun = ({ ModuleStatus }: MasterLPStep) => !plain(ModuleStatus).startsWith('not');

function isDone(step: MasterLPStep): boolean {
  return isNested(step) ? Number(step.Condition) <= Number(step.ModuleScore) : chkStepCompleted(step);
}

/**
 * Lays out a path with those of its nested paths that were opened, three levels deep. A path that holds itself ends
 * there too.
 */
export function pathTree(
  path: MasterLearningPath,
  opened: ReadonlyMap<string, MasterLearningPath>,
): PathNode[] {
  return layOut(path, 0, 0, opened, true);
}

function layOut(
  path: MasterLearningPath,
  level: 0 | 1 | 2,
  parentLPID: Id,
  opened: ReadonlyMap<string, MasterLearningPath>,
  isParentOpen: boolean,
): PathNode[] {
  // The rest of a path works also when the server knows little of one step.
  const steps = rowsOf<MasterLPStep>(path.StepDetails).map((step) => ({
    ...step,
    Step: step.Step ?? '',
    ModuleStatus: step.ModuleStatus ?? '',
  }));
  const done = steps.map(isDone);
  const untouched = steps.map(
    (step, at) => done[at] && !isNested(step) && !isSkipped(step) && !isBegun(step),
  );
  const taken = done.filter((isTaken, at) => isTaken && !untouched[at]).length;
  const share = done.filter(Boolean).length / steps.length;
  const fill = level ? Math.round(share * 100) : Number(path.Percentage) || 0;
  const nodes: PathNode[] = [];
  for (const [at, step] of steps.entries()) {
    const before = nodes.at(-1);
    const follows = !!before?.isStepCompleted;
    const linearActive = level
      ? isParentOpen && (!before || ((!done[at] || untouched[at]) && follows && before.stepActive))
      : !before || (follows && (before.linearActive || before.stepActive));
    // What is left of an inner path stays open when the outer one is content with less.
    const isOpen = linearActive || done[at];
    const nested = level < 2 && isNested(step) ? opened.get(String(step.ModuleID)) : undefined;
    const parent = level ? path : nested;
    nodes.push({
      step,
      level,
      pathId: path.Ref_LearningPath_ID,
      parentLPID,
      isStepCompleted: done[at],
      isUntouched: untouched[at],
      isCounted: Math.floor((taken * 100) / steps.length) <= (Number(path.Percentage) || 0),
      stepActive: Math.floor(((at + 1) * 100) / steps.length) <= fill,
      linearActive,
      children: nested && layOut(nested, (level + 1) as 1 | 2, parent!.Ref_LearningPath_ID, opened, isOpen),
    });
  }
  return nodes;
}

/** All steps, nested ones behind the step that holds them. */
export const allNodes = (nodes: readonly PathNode[]): PathNode[] =>
  nodes.flatMap((node) => [node, ...allNodes(node.children ?? [])]);

/** It is its turn, and the learner has not done it, or not begun it. */
export const isDue = ({ isStepCompleted, isUntouched, linearActive }: PathNode): boolean =>
  isStepCompleted ? isUntouched : linearActive;

/** The step to go on with: the deepest one that is due. */
export function nextNode(nodes: readonly PathNode[]): PathNode | undefined {
  const node = nodes.find(isDue);
  return node && (nextNode(node.children ?? []) ?? node);
}
