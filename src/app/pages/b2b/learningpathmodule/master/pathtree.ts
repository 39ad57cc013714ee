import type { Id } from '../../../../learning/courses/course';
import type { MasterLearningPath, MasterLPStep } from '../../../../learning/path/learningpath';
import { checkIfStepAlreadyCompleted, comparable, isAwaited } from '../../../../learning/path/pathsteps';
import { rowsOf, withoutNulls } from '../../../../model/rowsof';
import { isExpired } from '../pathlist';

/** Type, status, condition, feedback and availability need only be compared: "In Progress" has become INPROGRESS. */
export interface ReadStep extends MasterLPStep {
  readonly Condition: string;
}

export interface ReadPath extends MasterLearningPath {
  readonly StepDetails: readonly ReadStep[];
}

/** A step in its place on the screen. A step that is a path itself holds that path's steps once it was opened. */
export interface PathNode {
  readonly step: ReadStep;
  readonly level: 0 | 1 | 2;
  /**
   * The path that holds the step, and the one that the server takes for its parent: 0 in the outermost path, the nested
   * path itself in the first one below.
   */
  readonly pathId: Id;
  readonly parentLPID: Id;
  /** Its condition is met, or it may be left out: the next step opens. */
  readonly isStepCompleted: boolean;
  readonly isBegun: boolean;
  /** The learner has done what it asks for. One that asks for nothing is done once it was begun. */
  readonly isDone: boolean;
  /** The path's percentage, which the server works out, is not behind its steps. */
  readonly isCounted: boolean;
  /** The path's progress reaches it. */
  readonly stepActive: boolean;
  /** It can be taken now in the order of the path. */
  readonly linearActive: boolean;
  readonly children?: readonly PathNode[];
}

/**
 * The one place that reads what the server writes. Letter case and blanks vary, numbers may come as texts, and null
 * stands for nothing. Steps whose last day has gone are expired, whatever the server says.
 */
export const readablePath = (path: MasterLearningPath, dateFormatId: string, now = new Date()): ReadPath => ({
  ...path,
  Percentage: Number(path.Percentage) || 0,
  IsCertificate: Number(path.IsCertificate),
  ExpiryDate: dayFirst(path.ExpiryDate, dateFormatId),
  DueDateTime: dayFirst(path.DueDateTime, dateFormatId),
  IsEnrolled: comparable(path.IsEnrolled),
  IsExpired: comparable(path.IsExpired) || 'NO',
  StepDetails: rowsOf<MasterLPStep>(path.StepDetails).map((step) => ({
    ...withoutNulls(step),
    Step: comparable(step.Step),
    ModuleStatus: comparable(step.ModuleStatus),
    Condition: comparable(step.Condition),
    FeedBack: comparable(step.FeedBack),
    FeedBackID: Number(step.FeedBackID) || 0,
    ModuleDuration: Number(step.ModuleDuration) || 0,
    Availability: isExpired(dayFirst(step.ModuleExpiry, dateFormatId), now)
      ? 'EXPIRED'
      : comparable(step.Availability) || 'LAUNCH',
  })),
});

/** The server writes days as the learner's profile wants them: the day first (1), or the year (2), or the month. */
function dayFirst(text: string | null | undefined, dateFormatId: string): string {
  const [one, two, three] = (text ?? '').trim().split(/[-/ T]/);
  const isDayFirst = ['1', ''].includes(dateFormatId);
  const day = one.length > 2 ? [three, two, one] : isDayFirst ? [one, two, three] : [two, one, three];
  return day.join('/');
}

export const isNested = ({ Step }: ReadStep): boolean => Step === 'LEARNINGPATH';

/** Whether a step may be left out for now: it is over, or stays closed, and the path does not insist on it. */
export const isSkipped = ({ Availability, skip_If_Expire, skip_If_Locked }: ReadStep): boolean =>
  (!!skip_If_Expire && Availability === 'EXPIRED') || (!!skip_If_Locked && Availability === 'LOCKED');

/** The server keeps it closed, even when its turn has come. A closed path opens none of its steps. */
const isClosed = ({ Availability, IsTemporaryLock }: ReadStep): boolean =>
  !!IsTemporaryLock || Availability !== 'LAUNCH';

/** Whether the step's condition is met: of a path a percentage, of all others a status. */
export const chkStepCompleted = (step: ReadStep): boolean =>
  isNested(step)
    ? Number(step.Condition) <= Number(step.ModuleScore)
    : checkIfStepAlreadyCompleted(step.Condition, step.ModuleStatus, step.FeedBack);

/**
 * Lays out a path with those of its nested paths that were opened, three levels deep. A path that holds itself ends
 * there too.
 */
export function pathTree(path: ReadPath, opened: ReadonlyMap<string, ReadPath>): PathNode[] {
  return layOut(path, 0, 0, opened, true);
}

function layOut(
  path: ReadPath,
  level: 0 | 1 | 2,
  parentLPID: Id,
  opened: ReadonlyMap<string, ReadPath>,
  isParentOpen: boolean,
): PathNode[] {
  const steps = path.StepDetails.map((step) => {
    const isBegun = !step.ModuleStatus.startsWith('NOT') || isAwaited(step.ModuleStatus);
    const isMet = chkStepCompleted(step);
    return {
      step,
      isBegun,
      isDone: isMet && (isNested(step) ? Number(step.ModuleScore) > 0 : isBegun),
      isStepCompleted: isMet || isSkipped(step),
    };
  });
  const percentOf = (count: number) => (count * 100) / steps.length;
  const fill = level
    ? Math.round(percentOf(steps.filter(({ isStepCompleted }) => isStepCompleted).length))
    : path.Percentage;
  const isCounted = Math.floor(percentOf(steps.filter(isOver).length)) <= path.Percentage;
  const nodes: PathNode[] = [];
  for (const [at, one] of steps.entries()) {
    const before = nodes.at(-1);
    const linearActive =
      isParentOpen && (!before || (before.isStepCompleted && (before.linearActive || before.stepActive)));
    // What is left of an inner path stays open when the outer one is content with less.
    const isOpen = !isClosed(one.step) && (linearActive || one.isStepCompleted);
    const nested = level < 2 && isNested(one.step) ? opened.get(String(one.step.ModuleID)) : undefined;
    const parent = level ? path : nested;
    nodes.push({
      ...one,
      level,
      pathId: path.Ref_LearningPath_ID,
      parentLPID,
      isCounted,
      stepActive: Math.floor(percentOf(at + 1)) <= fill,
      linearActive,
      children: nested && layOut(nested, (level + 1) as 1 | 2, parent!.Ref_LearningPath_ID, opened, isOpen),
    });
  }
  return nodes;
}

/** All steps, nested ones behind the step that holds them. */
export const allNodes = (nodes: readonly PathNode[]): PathNode[] =>
  nodes.flatMap((node) => [node, ...allNodes(node.children ?? [])]);

/** Nothing is left to do there. */
export const isOver = ({ isDone, step }: Pick<PathNode, 'isDone' | 'step'>): boolean =>
  isDone || isSkipped(step);

/** It is its turn, and something is left to do. */
export const isDue = (node: PathNode): boolean => node.linearActive && !isOver(node);

/** The step to go on with: the deepest one that is due. */
export function nextNode(nodes: readonly PathNode[]): PathNode | undefined {
  const node = nodes.find(isDue);
  return node && (nextNode(node.children ?? []) ?? node);
}
