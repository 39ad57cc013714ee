import { inject, Service } from '@angular/core';
import { AppBase } from '../../appbase';
import { kept } from '../../appsessionobjects/kept';
import type { Id } from '../courses/course';
import { VorodeSharedDataService } from '../courses/vorodeshareddata';

/** How the learner came to the course or assessment, and what the next pages have to know of it: plain keys of the page's storage. */
@Service({ autoProvided: false })
export class CourseWay {
  private readonly base = inject(AppBase);
  private readonly _vorodeSharedDataService = inject(VorodeSharedDataService);

  get isSignedIn(): boolean {
    return this.base._appSessionObject.isSignedIn();
  }

  /** The learning path from which the item is being opened. Who comes by the lists or the search has left the path. */
  launchedFromLP(): string | null {
    const page = this.base._navigation.currentUrl ?? '';
    if (/\/(global|vorode|assess)(\/(subtopic|courses|assesslist)\/[^/?]+)*(\?.*)?$/.test(page))
      kept.remove('launchedFromLP');
    return kept.get('launchedFromLP');
  }

  /** The screen of the learning path that the learner left. */
  get pathScreen(): string {
    return kept.get('LPType') || 'details';
  }

  get rootModule(): string {
    return kept.get('rootmodule') ?? '';
  }

  /** Tells downloads and launch pages which course is open. */
  rememberCourse(courseId: Id, name?: string): void {
    kept.set('coursedetailsID', String(courseId));
    kept.set('courseId', String(courseId));
    if (name) kept.set('courseName', this.base._encryptedStorage.encrypt(name));
  }

  /** The course belongs to a training and not to the learner's own list. */
  rememberPrerequisite(courseId: Id): void {
    kept.set('AssingedCourse', 'false');
    kept.set('unassingedCourse', String(courseId));
  }

  rememberEnrolment(): void {
    kept.set('AssingedCourse', 'true');
  }

  /** The next course is opened for itself, whatever led to this one. */
  forgetWay(isEnrolled: boolean): void {
    kept.remove('launchedFromLP', 'AssingedCourse', 'unassingedCourse');
    if (isEnrolled && this.base._commonService.isMobile()) this.rememberEnrolment();
    this._vorodeSharedDataService.data = undefined;
  }

  /** A visitor signs in first and is then led on to the item. */
  rememberForSignIn(topicId: Id, itemId: Id, type: string, name: string): void {
    kept.set('lxptopic', String(topicId));
    kept.set('lxpitemid', String(itemId));
    kept.set('lxpitemtype', type);
    kept.set('lxpitemname', name);
  }
}
