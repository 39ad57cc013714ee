import { inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { pathsOf } from '../appservices/homemodule';

/** A module of the platform, as the client and the server know it. */
export interface LearningModule {
  /** Below the signed-in area. */
  readonly path: string;
  readonly icon: string;
  /** What notifications call it. */
  readonly name?: string;
  /** What learning paths call a step that it opens. In capital letters. */
  readonly step?: string;
}

const MODULES: readonly LearningModule[] = [
  { path: 'vorode', icon: 'book', name: 'E-Learning', step: 'VORODEING' },
  { path: 'assess', icon: 'test', name: 'Assessment', step: 'ASSESSMENT' },
  { path: 'classroomtraining', icon: 'people', name: 'Classroom Training', step: 'TMS' },
  { path: 'learningpath', icon: 'route', name: 'Learning Path', step: 'LEARNINGPATH' },
  { path: 'library', icon: 'shelf', name: 'Knowledge Management', step: 'LIBRARY' },
  { path: 'faq', icon: 'help', name: 'FAQs' },
  { path: 'forum', icon: 'talk', name: 'Forum' },
  { path: 'feedback', icon: 'talk' },
  { path: 'badges', icon: 'award' },
  { path: 'download', icon: 'down' },
];

export const moduleAt = (path: string): LearningModule | undefined =>
  MODULES.find((module) => module.path === path);

export const moduleNamed = (name: string): LearningModule | undefined =>
  MODULES.find((module) => module.name === name);

/**
 * The paths that have a screen below the signed-in area: what would lead nowhere is not offered. To be asked for while a
 * component or service is created.
 */
export function screenPaths(): ReadonlySet<string> {
  const { pathFromRoot } = inject(ActivatedRoute);
  return pathsOf(pathFromRoot.flatMap(({ routeConfig }) => routeConfig?.children ?? []));
}

/** Says whether a type of step has a screen here. To be asked for like the paths. */
export function stepScreens(): (step: string) => boolean {
  const screens = screenPaths();
  return (step) => MODULES.some((module) => module.step === step && screens.has(module.path));
}
