import { Component, computed, inject, input, resource } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AppBaseComponent } from '../../../../appbase';
import { MultilingualModule } from '../../../../appservices/multilingual';
import { enAppSession } from '../../../../appsessionobjects/enappsession';
import { Chip } from '../../../../shared/chip';
import { StripWays } from '../../../../shared/stripways';
import { Thumb } from '../../../../shared/thumb';
import { type Id, patternOf, rowsOf, sameId, type VorodeCourse } from '../../../../learning/courses/course';
import { chipOf, picturedAs, STATE_NAMES } from '../../../../learning/courses/coursestatus';
import type { RelatedItem } from '../../../../learning/courses/requests';
import { isCatalogueAddress, VorodeSharedDataService } from '../../../../learning/courses/vorodeshareddata';
import { CourseWay } from '../../../../learning/path/courseway';
import { screenPaths } from '../../../../learning/modules';

type Kind = 'vorode' | 'assess' | 'learningpath';

const KINDS: Readonly<Record<string, Kind | undefined>> = {
  vorode: 'vorode',
  assessment: 'assess',
  assess: 'assess',
  learningpath: 'learningpath',
  lp: 'learningpath',
};

/** What else the topic of the open course has to offer. */
@Component({
  selector: 'app-relateditems',
  imports: [Chip, MultilingualModule, StripWays, Thumb],
  templateUrl: './relateditems.html',
  host: { style: 'display: contents' },
  styles: `
    .ways {
      margin-block: calc(-1 * var(--space-3));
    }
    .tile__name {
      padding: 0;
      border: 0;
      background: none;
      font-weight: inherit;
      text-align: start;
    }
  `,
})
export class RelatedItems extends AppBaseComponent {
  readonly topicId = input.required<Id>();
  readonly courseId = input.required<Id>();

  private readonly screens = screenPaths();
  private readonly way = inject(CourseWay);
  private readonly _vorodeSharedDataService = inject(VorodeSharedDataService);

  private readonly relatedCourseData = resource({
    params: () => this.topicId(),
    loader: ({ params }) => this.load(params),
    defaultValue: [],
  });
  protected readonly tiles = computed(() =>
    (this.relatedCourseData.hasValue() ? this.relatedCourseData.value() : [])
      .map((item) => tileOf(item, this._vorodeSharedDataService.data?.courses))
      .filter(({ id, kind }) => kind && !sameId(id, this.courseId()) && this.screens.has(kind)),
  );

  protected async redirectLi({
    id,
    topicId,
    kind,
    isEnrolled,
    name,
  }: ReturnType<typeof tileOf>): Promise<void> {
    const { _navigation, _encryptedStorage } = this._base;
    const [topic, item] = [topicId, id].map((value) => _encryptedStorage.encrypt(value));
    const query = { isLXPItemEnrolled: isEnrolled };
    if (!this.way.isSignedIn) {
      this.way.rememberForSignIn(topicId, id, kind ?? '', name);
      await _navigation.navigate(visitorsWay(kind, topic, item));
    } else if (kind === 'vorode') {
      await this.launchCoursefrompanel(topic, item, query);
    } else if (kind === 'assess') {
      await _navigation.navigate(['assess', 'assesslist', topic, 'assessdetails', item], query);
    } else {
      await _navigation.navigate(['learningpath', 'masterdetails', item], query);
    }
  }

  /** The lists below the course belong to its topic, so they are built afresh for the other one. */
  private async launchCoursefrompanel(
    topic: string,
    course: string,
    query: { readonly isLXPItemEnrolled: boolean },
  ): Promise<void> {
    const area = isCatalogueAddress() ? ['catalogue', 'vorode'] : ['vorode'];
    this.way.forgetWay(query.isLXPItemEnrolled);
    await this._base._navigation.navigate(['clearhistory'], null, { skipLocationChange: true });
    await this._base._navigation.navigate([...area, 'courses', topic, 'details', course], query);
  }

  private async load(topicId: Id): Promise<RelatedItem[]> {
    const session = this._base._appSessionObject;
    const [domainId, userCode] = [session.text(enAppSession.domainID), session.text(enAppSession.UserCode)];
    return rowsOf<RelatedItem>(
      await firstValueFrom(
        this._vorodeSharedDataService.relatedCourseData(domainId, topicId, 'VORODE', 0, 100, userCode),
      ),
    );
  }
}

/** The lists know more than the reply: which courses have expired, and what was completed just now. */
function tileOf(item: RelatedItem, listed: readonly VorodeCourse[] = []) {
  const id = item.id ?? item.objectID ?? '';
  const kind = KINDS[(item.type ?? item.objectType ?? '').toLowerCase()];
  const course = kind === 'vorode' ? listed.find((one) => sameId(one.id, id)) : undefined;
  const state = picturedAs(item.status);
  return {
    id,
    topicId: item.topicId ?? item.topicID ?? '',
    kind,
    isEnrolled: ['1', 'true'].includes(String(item.isEnrolled)),
    name: item.name ?? '',
    thumbnailURL: item.thumbnailURL,
    pattern: patternOf(id),
    chip: course ? chipOf(course) : state && { state, name: STATE_NAMES[state] },
  };
}

function visitorsWay(kind: Kind | undefined, topic: string, item: string): string[] {
  if (kind === 'learningpath') return ['learningpath', 'masterdetails', item];
  const [list, details] = kind === 'assess' ? ['assesslist', 'assessdetails'] : ['courses', 'details'];
  return ['approot', 'cataloguedetails', kind ?? 'vorode', list, topic, details, item];
}
