import { inject, Service } from '@angular/core';
import { AppBase } from '../../appbase';
import type { Id } from '../courses/course';
import { VorodeSharedDataService } from '../courses/vorodeshareddata';

/** How the learner came to the course, and what the next pages have to know of it: plain keys of the page's storage. */
@Service({ autoProvided: false })
export class CourseWay {
  private readonly base = inject(AppBase);
  private readonly _vorodeSharedDataService = inject(VorodeSharedDataService);

  get isSignedIn(): boolean {
    return this.base._appSessionObject.isSignedIn();
  }

  /** The learning path from which the course is being opened. Who comes by the lists has left the path. */
  launchedFromLP(): string | null {
    const page = this.base._navigation.currentUrl ?? '';
    if (/\/vorode(\/(subtopic|courses)\/[^/?]+)*(\?.*)?$/.test(page))
      localStorage.removeItem('launchedFromLP');
    return localStorage.getItem('launchedFromLP');
  }

  /** The screen of the learning path that the learner left. */
  get pathScreen(): string {
    return localStorage.getItem('LPType') || 'details';
  }

  get rootModule(): string {
    return localStorage.getItem('rootmodule') ?? '';
  }

  /** Tells downloads and launch pages which course is open. */
  rememberCourse(courseId: Id, name?: string): void {
    localStorage.setItem('coursedetailsID', String(courseId));
    localStorage.setItem('courseId', String(courseId));
    if (name) localStorage.setItem('courseName', this.base._encryptedStorage.encrypt(name));
  }

  /** The course belongs to a training and not to the learner's own list. */
  rememberPrerequisite(courseId: Id): void {
    localStorage.setItem('AssingedCourse', 'false');
    localStorage.setItem('unassingedCourse', String(courseId));
    this._vorodeSharedDataService.chkbreadCrumbServiceCourseDetails = true;
  }

  rememberEnrolment(): void {
    localStorage.setItem('AssingedCourse', 'true');
  }

  /** The next course is opened for itself, whatever led to this one. */
  forgetWay(isEnrolled: boolean): void {
    for (const key of ['launchedFromLP', 'AssingedCourse', 'unassingedCourse']) localStorage.removeItem(key);
    if (isEnrolled && this.base._commonService.isMobile()) this.rememberEnrolment();
    this._vorodeSharedDataService.data = undefined;
    this._vorodeSharedDataService.chkbreadCrumbServiceCourseDetails = false;
  }

  /** A visitor signs in first and is then led on to the item. */
  rememberForSignIn(topicId: Id, itemId: Id, type: string, name: string): void {
    const item = { lxptopic: topicId, lxpitemid: itemId, lxpitemtype: type, lxpitemname: name };
    for (const [key, value] of Object.entries(item)) localStorage.setItem(key, String(value));
  }
}
