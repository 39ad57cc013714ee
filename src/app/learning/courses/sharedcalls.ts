import type { Observable } from 'rxjs';
import * as ApiConstant from '../../api/apiconstant';
import { queryOf } from '../../api/queryof';
import { AppBaseService } from '../../appbase';
import type { CoursePayload, Id, VorodeTopic } from './course';
import type { CertificateRequest } from './requests';

/** The server's calls that are the same for courses and for assessments. */
export abstract class SharedCalls extends AppBaseService {
  /** The server pages by the first and the last number wanted, not by a size. */
  catalougeTopicList(domainId: Id, type: string, start: number, end: number): Observable<VorodeTopic[]> {
    const query = queryOf({ DomainID: domainId, CatalogueType: type, StartCount: start, Count: end });
    return this.api.get(ApiConstant.common.CatalogueTopicList + query);
  }

  /** Everything that a topic of the catalogue holds. */
  catalougeCourseList<T = Pick<CoursePayload, 'courses'>>(
    domainId: Id,
    type: string,
    topicId: Id,
  ): Observable<T> {
    const query = queryOf({ DomainID: domainId, CatalogueType: type, TopicID: topicId });
    return this.api.get(ApiConstant.common.CatalogueTopicObject + query);
  }

  /** The address of the certificate, in full or below the organisation's own. */
  loadCertificate(
    domainId: number,
    type: string,
    name: string,
    date: string,
    score: string,
    userName: string,
    thirdParty: string | null,
    moduleId = 0,
  ): Observable<string> {
    return this.api.post(
      ApiConstant.vorode.viewCertificate,
      certificate(domainId, moduleId, type, name, date, score, userName, thirdParty),
    );
  }

  createCertificate(...fields: Parameters<typeof certificate>): Observable<unknown> {
    return this.api.post(ApiConstant.vorode.createCertificateUrl, certificate(...fields));
  }

  deleteCertificate(domainId: Id, address: string): Observable<unknown> {
    const query = queryOf({ DomainID: domainId, CertificateName: address });
    return this.api.get(ApiConstant.vorode.removeCertificate + query);
  }

  protected get api() {
    return this._baseServiceHelper._apiService;
  }
}

function certificate(
  domainId: number,
  moduleId: Id,
  type: string,
  name: string,
  date: string,
  score: string,
  userName: string,
  thirdParty: string | null,
): CertificateRequest {
  return {
    DomainID: domainId,
    ModuleID: Number(moduleId),
    ModuleType: type,
    ModuleName: name,
    ModuleDate: date,
    // Films and documents have "-" or nothing, which would stand on the certificate.
    ModuleScore: /\d/.test(score) ? score : '0',
    UserName: userName,
    ThirdParty: thirdParty ?? '',
    CouponCode: '',
    UserCertificateCode: '',
  };
}
