import { Service } from '@angular/core';
import { environment } from '../../../environments/environment';
import { launchQuery } from '../../../wire/launchdata';
import { AppBaseService } from '../../appbase';
import { isServed } from '../../appservices/parts';
import { enAppSession, type SessionKey } from '../../appsessionobjects/enappsession';
import { kept } from '../../appsessionobjects/kept';
import type { LaunchItem } from './launchitem';
import { isPackage } from './courseaddress';

/** The pages that play courses, without the client around them. */
@Service()
export class LaunchPages extends AppBaseService {
  /** The address tells the page who launches what. `position` is where a film goes on, as HH:MM:SS. */
  addressFor(course: LaunchItem, content: string, position: string): string {
    const { _apiService, _commonService } = this._baseServiceHelper;
    const isMobile = _commonService.isMobile();
    const query = launchQuery(
      {
        userId: this.session(enAppSession.UserAccountID),
        student_name: this.session(enAppSession.full_name),
        course_id: course.id,
        userCode: this.session(enAppSession.UserCode),
        apiSecretKey: this.session(enAppSession.apiSecretKey),
        apiId: this.session(enAppSession.apiId),
        API_BaseURL: environment.apiurl,
        pass: this.session(enAppSession.UserPassWord),
        url: content,
        coursetype: course.type,
        domain_id: this.session(enAppSession.domainID),
        mobileApp: isMobile ? 'mobileapp' : 'web',
        SessionTimeSendByCourse: course.SessionTimeSendByCourse,
        p_TotalAccessTime: position,
        learningPathId: course.pathId ?? kept.get('learningPathId'),
        couponcode: this.session(enAppSession.couponCode),
        oldStatus: course.courseStatus,
        deviceDetails: _apiService.getDeviceDetails(),
      },
      environment.storePassPhrase,
    );
    const page = `assets/SCORM/${isPackage(course) ? 'Launch' : 'LaunchMedia'}.html?${query}`;
    // Phones take the page from the organisation's own server.
    return isMobile || location.hostname.includes('localhost')
      ? _commonService.getProcessedUrl(this.session(enAppSession.domainUrl), page)
      : new URL(page, document.baseURI).href;
  }

  /** Where the server is away, a course's window would only show the browser's words for that. */
  areThere(): Promise<boolean> {
    return isServed(new URL('assets/SCORM/Launch.html', document.baseURI).href);
  }

  private session(key: SessionKey): string {
    return this._baseServiceHelper._appSessionObject.text(key);
  }
}
