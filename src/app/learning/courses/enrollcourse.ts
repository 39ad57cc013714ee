import { Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import * as ApiConstant from '../../api/apiconstant';
import { AppBaseService } from '../../appbase';
import type { Id } from './course';

/** What came of joining. Whoever is not in is told why by the sentence of that key. */
export type Joining = 'joined' | 'ENROLLATTEMPTSEXCEEDED' | 'ENROLLFAILED';

type ModuleType = 'Vorode' | 'Assess' | 'LearningPath';

/** Lets a learner join what the catalogue offers. Who asks again meanwhile gets the same answer. */
@Service()
export class EnrollCourseService extends AppBaseService {
  private readonly running = new Map<string, Promise<Joining>>();

  enrollcourse(domainId: Id, courseId: Id): Promise<Joining> {
    return this.enroll(domainId, courseId, 'Vorode');
  }

  enrollassess(domainId: Id, assessmentId: Id): Promise<Joining> {
    return this.enroll(domainId, assessmentId, 'Assess');
  }

  /** An answer that says neither yes nor no is asked for again, until there were as many tries as given. */
  enrollLearningPath(domainId: Id, pathId: Id, tries = 1): Promise<Joining> {
    return this.enroll(domainId, pathId, 'LearningPath', tries);
  }

  private enroll(domainId: Id, id: Id, type: ModuleType, tries?: number): Promise<Joining> {
    const key = `${type}/${id}`;
    const joining =
      this.running.get(key) ?? this.send(domainId, id, type, tries).finally(() => this.running.delete(key));
    this.running.set(key, joining);
    return joining;
  }

  private async send(DomainID: Id, Module_ID: Id, ModuleType: ModuleType, tries = 1): Promise<Joining> {
    const request = { DomainID, Module_ID: String(Module_ID), ModuleType };
    const { _apiService } = this._baseServiceHelper;
    try {
      const reply = await firstValueFrom(
        _apiService.post<unknown>(ApiConstant.generic.catalogue_enroll, request),
      );
      const word = String(reply).toUpperCase();
      if (word === 'ENROLLATTEMPTSEXCEEDED') return word;
      // Only paths promise a word for a success.
      if (word === 'MODULEENROLLED' || ModuleType !== 'LearningPath') return 'joined';
    } catch {
      return 'ENROLLFAILED';
    }
    return tries > 1 ? this.send(DomainID, Module_ID, ModuleType, tries - 1) : 'ENROLLFAILED';
  }
}
