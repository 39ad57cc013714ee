import type { ActivatedRoute } from '@angular/router';
import type { AppBase } from '../../../../appbase';
import type { VorodeTopic } from '../model/course';
import { ancestorsOf } from '../model/filters';
import { isCatalogueAddress } from './vorodeshareddata';

/** The trail's way from the start page of the module down to a topic, without the topic itself. */
export function showTopicTrail(base: AppBase, topics: readonly VorodeTopic[], topicId: string): void {
  const isCatalogue = isCatalogueAddress();
  const [title, module] = isCatalogue ? ['CATALOGUE', 'catalogue/vorode'] : ['VORODE', 'vorode'];
  const icon = isCatalogue ? 'breadCrumb_catalogue' : 'breadCrumb_vorode';
  base._breadCrumbService.add(title, `/${module}`, title, module, icon, true, true);
  for (const topic of ancestorsOf(topics, topicId)) {
    const address = `/vorode/subtopic/${base._encryptedStorage.encrypt(topic.Topic_ID)}`;
    addTopicCrumb(base, topic, address);
  }
}

/** Adds the topic that is open, under the address at which it is open. */
export function addTopicCrumb(base: AppBase, topic: VorodeTopic, address: string): void {
  const [title, module] = isCatalogueAddress() ? ['CATALOGUE', 'catalogue/vorode'] : ['VORODE', 'vorode'];
  const { Topic_Name = '', Topic_ID } = topic;
  base._breadCrumbService.add(Topic_Name, address, title, module, '', false, false, null, null, Topic_ID);
}

/** Where a screen lies below the tenant's model, for example "/vorode/courses/" and a token. */
export function addressOfScreen(route: ActivatedRoute): string {
  const segments = route.snapshot.pathFromRoot.flatMap(({ url }) => url.map(({ path }) => path));
  return `/${segments.slice(1).join('/')}`;
}
