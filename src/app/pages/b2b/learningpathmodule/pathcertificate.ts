import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AppBase } from '../../../appbase';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { CourseCertificate } from '../../../learning/coursecertificate';
import { type Id, rowsOf, sameId } from '../../../learning/courses/course';
import type { LPCertificateRow } from '../../../learning/path/learningpath';
import { LearningPathService } from '../../../learning/path/learningpathservice';

/** The certificate of a whole path. Ask for the saved ones first: a window has to open with the learner's click. */
@Service({ autoProvided: false })
export class PathCertificate {
  private readonly base = inject(AppBase);
  private readonly certificate = inject(CourseCertificate);
  private readonly _learningPathService = inject(LearningPathService);
  private certificateData: readonly LPCertificateRow[] = [];

  async getCertificate(): Promise<void> {
    const accountId = this.base.session(enAppSession.UserAccountID);
    const request = this._learningPathService.getLearningPathCertificate(this.base.domainId, accountId);
    this.certificateData = rowsOf<LPCertificateRow>(await firstValueFrom(request).catch(() => []));
  }

  /** The one that the server keeps; else it makes one. */
  downloadCertificate(pathId: Id, name: string, completed: string | null): void {
    const saved = this.certificateData.findLast(({ ref_Course_id }) => sameId(ref_Course_id, pathId));
    if (saved?.CertificateUrl) return this.certificate.showSaved(saved.CertificateUrl);
    void this.certificate.showCertificate({
      ModuleType: 'LearningPath',
      ModuleID: Number(pathId),
      ModuleName: name.replace('&', '_?_'),
      ModuleDate: completed ?? '',
      ModuleScore: '100',
    });
  }
}
