import type { Type } from '@angular/core';

/**
 * What other features show inside the pages of courses, loaded on first use. An optional dependency, and each of its
 * parts is optional too: what is not there is not offered.
 */
export abstract class CourseGuests {
  /** The feedback and stars that are still due. It opens and closes by itself. */
  readonly feedbackList?: () => Promise<Type<unknown>>;
}
