import type { VorodeTopic } from '../../../learning/courses/course';
import { readDate } from '../../../learning/dates';
import { sortedBy } from '../../../learning/lists/choices';
import type { PhoneDocument } from '../../../learning/offline/phonefiles';

export interface DocumentGroup {
  readonly id: string | number;
  readonly name: string;
  readonly documents: readonly PhoneDocument[];
}

/**
 * Documents by topic, without those that have no address. A browser shows topics by name and the newest documents first, a
 * phone keeps its own order.
 */
export function documentGroups(
  topics: readonly VorodeTopic[],
  documents: readonly PhoneDocument[],
  isSorted: boolean,
): DocumentGroup[] {
  const byTopic = new Map<string, PhoneDocument[]>();
  for (const document of documents) {
    if (!document.downloadurl) continue;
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
