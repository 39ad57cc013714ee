import type { ActivatedRoute } from '@angular/router';
import type { AppBase } from '../../../../appbase';
import { sameId, type VorodeTopic } from '../../../../learning/courses/course';
import { ancestorsOf } from '../model/filters';
import { isCatalogueAddress } from '../../../../learning/courses/vorodeshareddata';

/** The trail from the start page of the module down to the topic that the screen at `route` shows. */
export function showTopicTrail(
  base: AppBase,
  topics: readonly VorodeTopic[],
  topicId: string,
  route: ActivatedRoute,
): void {
  const [title, module, icon] = isCatalogueAddress()
    ? ['CATALOGUE', 'catalogue/vorode', 'breadCrumb_catalogue']
    : ['VORODE', 'vorode', 'breadCrumb_vorode'];
  const trail = base._breadCrumbService;
  const add = ({ Topic_Name, Topic_ID }: VorodeTopic, address: string) =>
    trail.add(String(Topic_Name ?? ''), address, title, module, '', false, false, null, null, Topic_ID);

  trail.add(title, `/${module}`, title, module, icon, true, true);
  for (const topic of ancestorsOf(topics, topicId)) {
    add(topic, `/vorode/subtopic/${base._encryptedStorage.encrypt(topic.Topic_ID)}`);
  }
  const open = topics.find(({ Topic_ID }) => sameId(Topic_ID, topicId));
  if (open) add(open, addressOfScreen(route));
}

/** Where a screen lies below the tenant's model, for example "/vorode/courses/" and a token. */
export function addressOfScreen(route: ActivatedRoute): string {
  const segments = route.snapshot.pathFromRoot.flatMap(({ url }) => url.map(({ path }) => path));
  return `/${segments.slice(1).join('/')}`;
}
