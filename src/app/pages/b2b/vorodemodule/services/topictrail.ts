import type { Crumb } from '../../../../appservices/openscreen';
import { sameId, type VorodeTopic } from '../../../../learning/courses/course';
import type { CourseLists } from './courselists';
import { isCatalogueAddress } from '../../../../learning/courses/vorodeshareddata';
import { ancestorsOf } from '../model/filters';

/** From the start page of the module down to the topic that the screen at the address shows. */
export function topicTrail(
  lists: CourseLists,
  topics: readonly VorodeTopic[],
  topicId: string,
  address: string,
): Crumb[] {
  const place = isCatalogueAddress()
    ? { title: 'CATALOGUE', module: 'catalogue/vorode', icon: 'breadCrumb_catalogue' }
    : { title: 'VORODE', module: 'vorode', icon: 'breadCrumb_vorode' };
  const crumb = ({ Topic_Name, Topic_ID }: VorodeTopic, where: string): Crumb => ({
    ...place,
    icon: '',
    label: String(Topic_Name ?? ''),
    address: where,
    id: Topic_ID,
  });
  const open = topics.find(({ Topic_ID }) => sameId(Topic_ID, topicId));
  return [
    { ...place, label: place.title, address: `/${place.module}`, isRoot: true },
    ...ancestorsOf(topics, topicId).map((topic) =>
      crumb(topic, `/vorode/subtopic/${lists.token('topic', topic.Topic_ID)}`),
    ),
    ...(open ? [crumb(open, address)] : []),
  ];
}
