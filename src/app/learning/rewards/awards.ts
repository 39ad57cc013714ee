import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import * as ApiConstant from '../../api/apiconstant';
import { queryOf } from '../../api/queryof';
import { AppBaseService } from '../../appbase';

/** Points that the learner has not seen yet. */
export interface PointAnimationRow {
  readonly Point: number;
  readonly Ref_UPM_ID: number;
}

export interface UserAssignedBadgeRow {
  readonly ImageUrl: string;
  readonly BadgeName: string;
}

/** Settles once no test is open. Its clock runs: whatever the learner has earned before waits, and does not cover it. */
export async function testClosed(): Promise<void> {
  const test = document.querySelector('dialog.quiz[open]');
  if (test) await new Promise((close) => test.addEventListener('close', close, { once: true }));
}

@Service()
export class PointsService extends AppBaseService {
  /** The rows that wait. With the id of one it tells the server that the learner has seen that. */
  getPoints(domainId: string, mappingId: number | '' = ''): Observable<readonly PointAnimationRow[]> {
    const DomainID = domainId;
    const query = queryOf(mappingId === '' ? { DomainID } : { DomainID, PointMappingID: mappingId });
    return this._baseServiceHelper._apiService.get(ApiConstant.pointsAnimation.getpoints + query);
  }
}

@Service()
export class BadgeService extends AppBaseService {
  getBadges(domainId: string): Observable<readonly UserAssignedBadgeRow[]> {
    return this.ask(domainId, 'GET');
  }

  /** The learner has seen the badge. The server knows which one it has shown. */
  postBadges(domainId: string): Observable<unknown> {
    return this.ask(domainId, 'POST');
  }

  private ask<T>(domainId: string, Action: 'GET' | 'POST'): Observable<T> {
    return this._baseServiceHelper._apiService.get(
      ApiConstant.badgeAnimation.getBadges + queryOf({ DomainID: domainId, Action }),
    );
  }
}
