import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { leaveWatched, type WatchedRecord } from '../../../scorm/watchedrecords';
import { localMoment, msToHMS } from '../../../wire/times';
import { AppBase } from '../../appbase';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { kept, keptRecords } from '../../appsessionobjects/kept';
import { isDone } from '../courses/coursestatus';
import type { CourseStatusRequest } from '../courses/requests';
import type { LaunchItem } from './launchitem';
import { VorodeSharedDataService } from '../courses/vorodeshareddata';

/** Reports how far the learner got in courses that cannot do it themselves. */
@Service({ autoProvided: false })
export class CourseReports {
  private readonly base = inject(AppBase);
  private readonly _vorodeSharedDataService = inject(VorodeSharedDataService);

  /** Says whether the server has taken it. Otherwise it waits with the attempts. */
  async setCompletion(course: LaunchItem, startedAt = localMoment()): Promise<boolean> {
    const { learner } = this; // she may have signed out when the answer comes
    const length = lengthOf(course);
    const request = this.statusOf(course, 'Completed', startedAt, length, length);
    const isTaken = await this.setStatus(request, 'setCompletion');
    if (!isTaken) leaveWatched(keptRecords, JSON.stringify({ ...learner, ...request }));
    return isTaken;
  }

  setIncompleteStatus(course: LaunchItem, startedAt: string, position: string): Promise<boolean> {
    const request = this.statusOf(course, 'InProgress', startedAt, position, position);
    return this.setStatus(request, 'setIncompleteStatus');
  }

  /** From now on the times that a phone copies from a film's window are those of this course. */
  watch(course: LaunchItem, startedAt: string): void {
    const record: WatchedRecord = {
      ...this.learner,
      ...this.statusOf(course, 'InProgress', startedAt, '', ''),
      isFirstTime: !isDone(course.courseStatus),
    };
    kept.set('watchedFilm', JSON.stringify(record));
  }

  /**
   * How long the learner has watched on a phone, and where the film stands, waits with the attempts until the server
   * has it. On the web the film's page leaves that itself.
   */
  leaveWatched(): void {
    const film = kept.get('watchedFilm');
    const CurrentSessionTime = kept.get('CurrentSessionTime');
    if (film && CurrentSessionTime && this.base._commonService.isMobile()) {
      const times = { CurrentSessionTime, TotalAccessTime: kept.get('TotalAccessTime') ?? '' };
      leaveWatched(keptRecords, JSON.stringify({ ...(JSON.parse(film) as WatchedRecord), ...times }));
    }
    kept.remove('watchedFilm', 'CurrentSessionTime', 'TotalAccessTime');
  }

  private get learner() {
    const { UserAccountID, UserCode } = enAppSession;
    return { userCode: this.base.session(UserCode), userId: this.base.session(UserAccountID) };
  }

  private statusOf(
    course: LaunchItem,
    Course_Status: string,
    LastAccessedDate: string,
    TotalAccessTime: string,
    CurrentSessionTime: string,
  ): CourseStatusRequest {
    return {
      DomainID: Number(this.base.domainId),
      CourseID: Number(course.id),
      Course_Status,
      LastAccessedDate,
      TotalAccessTime,
      CurrentSessionTime,
    };
  }

  private setStatus(request: CourseStatusRequest, reporter: string): Promise<boolean> {
    return firstValueFrom(this._vorodeSharedDataService.setStatus(request)).then(
      () => true,
      (error: unknown) => {
        this.base._globalErrorHandler.logError(error, 'Vorode', 'launchmedia', reporter, location.href);
        return false;
      },
    );
  }
}

/** HH:MM:SS */
export const lengthOf = ({ Course_Time = 0 }: LaunchItem): string => msToHMS(Course_Time * 60_000);
