import { documentUrl } from '../../../common/addresses';
import { isVimeo } from '../../../common/filmhost';
import type { VorodeTopic } from '../../../learning/courses/course';
import { readDate } from '../../../learning/dates';
import { sortedBy } from '../../../learning/lists/choices';
import type { PhoneDocument } from '../../../learning/offline/phonefiles';

export interface DocumentGroup {
  readonly id: string | number;
  readonly name: string;
  readonly documents: readonly PhoneDocument[];
}

/** Documents by topic. A browser shows topics by name and the newest documents first, a phone keeps its own order. */
export function documentGroups(
  topics: readonly VorodeTopic[],
  documents: readonly PhoneDocument[],
  isSorted: boolean,
): DocumentGroup[] {
  const byTopic = new Map<string, PhoneDocument[]>();
  for (const document of documents) {
    const topic = String(document.Topic_ID);
    const rows = byTopic.get(topic);
    if (rows) rows.push(document);
    else byTopic.set(topic, [document]);
  }
  const newest = ({ LastVersionDate }: PhoneDocument) => -(readDate(LastVersionDate)?.getTime() ?? 0);
  const groups = topics.flatMap(({ Topic_ID, Topic_Name }) => {
    const rows = byTopic.get(String(Topic_ID));
    return rows
      ? [
          {
            id: Topic_ID,
            name: String(Topic_Name ?? ''),
            documents: isSorted ? sortedBy(rows, newest) : rows,
          },
        ]
      : [];
  });
  return isSorted ? sortedBy(groups, ({ name }) => name.toLowerCase()) : groups;
}

const KINDS: readonly (readonly [icon: string, kind: string, pattern: RegExp])[] = [
  ['file', 'word', /\.doc/i],
  ['file', 'ppt', /\.ppt/i],
  ['file', 'excel', /\.xls/i],
  ['file', 'pdf', /\.pdf/i],
  ['play', 'mp3', /\.mp3/i],
  ['play', 'mp4', /\.(mp|mov)/i],
  ['picture', 'image', /\.(jp|gif|png)/i],
];

/** What the address seems to hold: an icon, and the class by which the organisation's style sheet knows it. */
export function getDocIcon(address: string): { readonly icon: string; readonly kind: string } {
  const film = isVimeo(documentUrl(address, '//')) && 'play';
  const [icon, kind] = KINDS.find(([, , pattern]) => pattern.test(address)) ?? [film || 'down', 'zip'];
  return { icon, kind };
}
