import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { toBase64 } from '../../../../wire/base64';
import { GlobalSearchModuleKeys } from '../../../api/apiconstant';
import { queryOf } from '../../../api/queryof';
import { AppBaseService } from '../../../appbase';
import type { GlobalSearchResult } from './results';

@Service({ autoProvided: false })
export class GlobalSearchService extends AppBaseService {
  getGlobalSearchResult(keyword: string, domainId: string): Observable<GlobalSearchResult | null> {
    const query = queryOf({ Ref_Domain_ID: domainId, ObjectsType: 'ALL', Keyword: encoded(keyword) });
    return this._baseServiceHelper._apiService.get(GlobalSearchModuleKeys.getGlobalSearchResult + query);
  }
}

/** One byte for each letter, as the server reads it; where that is not enough, UTF-8. */
const encoded = (keyword: string) => (/^[\0-\xff]*$/.test(keyword) ? btoa(keyword) : toBase64(keyword));
