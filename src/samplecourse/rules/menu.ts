import type { Flags } from './progress.ts';

export type ModuleStatus = 'completed' | 'in progress' | 'not attempted';

/** The mark of a module in the menu, by the flags of its topics. */
export function moduleStatus(topics: Flags[number]): ModuleStatus {
  if (topics.every((screens) => screens.every((flag) => flag === '1'))) return 'completed';
  return topics.some((screens) => screens.includes('1')) ? 'in progress' : 'not attempted';
}

/** The first line of the exit panel. */
export function exitLine(state: 'begin' | 'middle' | 'end' | undefined, hasPassed: boolean): string {
  if (hasPassed) return 'Well done! You have successfully completed the course';
  if (!state) return '';
  return {
    begin: 'Please don&#39;t LEAVE, You&#39;ve just BEGUN',
    middle: 'You&#39;re almost half way through,<br>please don&#39;t LEAVE',
    end: 'You&#39;re almost through, please don&#39;t LEAVE',
  }[state];
}
