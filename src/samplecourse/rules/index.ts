export * from './assessment.ts';
export * from './clock.ts';
export * from './course.ts';
export * from './cues.ts';
export * from './menu.ts';
export * from './outcome.ts';
export * from './progress.ts';
export * from './system.ts';
