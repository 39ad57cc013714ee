import type { Id } from '../../../../learning/courses/course';
import { kindOfStep } from '../../../../learning/path/stepkind';
import { allNodes, isNested, isOver, isSkipped, type PathNode } from './pathtree';

/** What the server hears of a step. */
export interface StepReport {
  readonly type: string;
  readonly moduleId: Id;
  readonly pathId: Id;
}

/** Finds the steps that were done without a word to the server: each of them once. */
export class PathReports {
  /** Whether the server knows that they are done, by path and number. */
  private readonly known = new Map<string, boolean>();

  /** Of a course it learns with the course's results; the rest it has counted, or not. Inner paths come first. */
  due(nodes: readonly PathNode[]): StepReport[] {
    return allNodes(nodes)
      .reverse()
      .filter((node) => {
        const { isCounted, pathId, step } = node;
        const isDone = isOver(node);
        const isOwn = isNested(step) || isSkipped(step);
        if (!isOwn && step.Step !== 'VORODEING') return false;
        const key = `${pathId}/${step.StepNo}`;
        const isKnown = this.known.get(key) ?? (isDone && (isCounted || !isOwn));
        this.known.set(key, isDone);
        return isDone && !isKnown;
      })
      .map(({ pathId, step }) => ({ type: step.Step, moduleId: step.ModuleID, pathId }));
  }
}

/** The word that the learner has closed a step. Only documents are named in it; for all else the server wants the path. */
export function closingReport({ pathId, step }: PathNode, mainPath: Id): StepReport[] {
  const type = kindOfStep(step.Step).closing;
  if (!type) return [];
  return [{ type, moduleId: step.Step === 'LIBRARY' ? step.ModuleID : mainPath, pathId }];
}
