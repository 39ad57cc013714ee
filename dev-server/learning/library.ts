import { forLearner, Refusal, type Calls, type LearnerCall } from '../calls.ts';
import { documents, documentTopics } from '../seed/library.ts';
import { dayText, daysFromToday } from '../times.ts';
import type { World } from '../world.ts';
import { ratingOptions } from './courses.ts';
import { starsOf } from './feedback.ts';

/** Who has read a document, by document and learner. */
const views = (world: World) => setOf(world, 'library views');
/** Points that count once, however often a phone reports them. */
const points = (world: World) => setOf(world, 'library points');

function setOf({ notes }: World, name: string): Set<string> {
  const set = (notes.get(name) as Set<string> | undefined) ?? new Set();
  notes.set(name, set);
  return set;
}

export const libraryCalls: Calls = {
  'GET v1/Document/DocumentWithTopic': forLearner((call) => {
    const start = call.query.number('startIndex') - 1;
    return {
      topicList: documentTopics.map(([id, name]) => ({ Topic_ID: id, Topic_Name: name })),
      documentList: documents
        .map((document) => rowOf(call, document))
        .slice(start, start + call.query.number('Count')),
    };
  }),
  'POST v1/Document/download': forLearner(({ body, learner, world }) => {
    const id = body.number('documentId');
    if (!documents.some((one) => one.id === id)) throw new Refusal(404, `There is no document ${id}.`);
    views(world).add(`${id}/${learner.id}`);
  }),
  'GET Admin/V2/DocumentFile/View': forLearner(({ query }) => query.text('DocumentVersionID')),
  'POST v1/Synchronization/Points': forLearner(({ body, learner, world }) => {
    if (body.number('Ref_User_ID') !== learner.id)
      throw new Refusal(403, `The points of ${body.text('Ref_User_ID')} come from ${learner.id}.`);
    const names = ['Ref_Module_ID', 'ModuleType', 'ModuleStatus', 'CREATED_DATETIME'];
    points(world).add([learner.id, ...names.map((name) => body.text(name))].join('/'));
  }),
};

export const hasRead = ({ learner, world }: LearnerCall, id: number): boolean =>
  views(world).has(`${id}/${learner.id}`);

export const documentAddress = (host: string, { file, id }: { readonly file: string; readonly id: number }) =>
  `${host}/packages/document-${id}/en/${file}`;

export function rowOf(call: LearnerCall, document: (typeof documents)[number]) {
  const { host, world } = call;
  const { age, colleagues, file, id, name, size, topic } = document;
  const readers = [...views(world)].filter((view) => view.startsWith(`${id}/`));
  return {
    id,
    name,
    type: file.split('.').pop(),
    downloadurl: documentAddress(host, document),
    Topic_ID: topic,
    createdAt: dayText(daysFromToday(-age - 100)),
    version: 2,
    LastVersionDate: dayText(daysFromToday(-age)),
    DocumentVersionLog_ID: id * 10,
    DownloadCount: colleagues + readers.length,
    documentSize: size,
    rating: starsOf(call, 'DOCUMENT', id),
    AVGRating: '4.4',
    AvgRating: [{ rating_5: 14, rating_4: 6, rating_3: 2, rating_2: 0, rating_1: 0 }],
    RatingOption: ratingOptions,
    IsDownloaded: hasRead(call, id) ? 1 : 0,
    SaveAs: document.topic === 1,
    IsDownloadable: true,
  };
}
