import { forLearner, type Calls, type LearnerCall } from '../calls.ts';
import type { StepSeed } from '../seed/catalogue.ts';
import { documents } from '../seed/library.ts';
import { mostSearched, questions, trainings } from '../seed/search.ts';
import { daysFromToday } from '../times.ts';
import { catalogueOf } from '../world.ts';
import { pictureOf } from './courses.ts';
import { rowOf } from './library.ts';

const separator = ' #| ';
const joined = (texts: readonly string[]) => texts.map((text) => separator + text).join('');

/** What the learner has searched for, the latest first. */
const searchedBy = ({ world, learner }: LearnerCall) =>
  (world.notes.get(`searches/${learner.id}`) ?? ['cold chain', 'exits']) as readonly string[];

export const searchCalls: Calls = {
  'GET v2/Shared/MostSearchedText': forLearner((call) => [
    { UserMostSearchedText: joined(searchedBy(call)), DomainMostSearchedText: joined(mostSearched) },
  ]),
  /** Names, texts and keywords that hold the word. The client shows one group for each kind. */
  'GET v1/GlobalSearch/Objects': forLearner((call) => {
    const { world, tenant, learner, query } = call;
    const typed = readKeyword(query.text('Keyword'));
    const others = searchedBy(call).filter((text) => text !== typed);
    world.notes.set(`searches/${learner.id}`, [typed, ...others]);
    const keyword = typed.toLowerCase();
    const holds = (...texts: string[]) => texts.some((text) => text.toLowerCase().includes(keyword));
    const { assessments, courses, paths, topics } = catalogueOf(tenant);
    const topicOf = (id: number) => ({
      Ref_Topic_ID: id,
      Topic_Name: topics.find((topic) => topic.id === id)?.name,
    });
    const own = { IsCatalogue: 0, IsEnroll: 1 };
    const flagsOf = (kind: string, { id, offered }: { readonly id: number; readonly offered?: boolean }) =>
      offered ? { IsCatalogue: 1, IsEnroll: world.enrolled.has(`${learner.id}/${kind}/${id}`) ? 1 : 0 } : own;
    const isHarbour = tenant.catalogue === 'harbour';
    return {
      VorodeObjects: courses
        .filter(({ name, text, skills = [] }) => holds(name, text, ...skills))
        .map((course) => ({
          CourseID: course.id,
          CourseName: course.name,
          Description: course.text,
          ...topicOf(course.topic),
          Course_Keyword: (course.skills ?? []).map((skill) => skill.split(':')[0]).join(','),
          ThumbnailURL: pictureOf(course),
          ...flagsOf('Vorode', course),
        })),
      AssessmentObjects: assessments
        .filter(({ name, text }) => holds(name, text))
        .map((assessment) => ({
          AssessmentID: assessment.id,
          AssessmentName: assessment.name,
          Description: assessment.text,
          ...topicOf(assessment.topic),
          ThumbnailURL: '-',
          ...flagsOf('Assess', assessment),
        })),
      LibraryObjects: documents
        .filter(({ name }) => isHarbour && holds(name))
        .map((document) => ({ ...rowOf(call, document), ThumbnailURL: '-', ...own })),
      LearningPathObjects: paths
        .filter(({ inner }) => !inner)
        .flatMap((path) => {
          const { id, name, text, steps } = path;
          return steps.flatMap((step, index) => {
            const detail = detailOf(call, step);
            if (!holds(name, text, ...Object.values(detail).map(String))) return [];
            return {
              REF_LP_ID: id,
              LearningPath_Name: name,
              Description: text,
              ThumbnailURL: '-',
              Ref_Step_ID: id * 100 + index,
              StepDetails: JSON.stringify([detail]),
              ...flagsOf('LearningPath', path),
            };
          });
        }),
      TrainingObjects: trainings
        .filter(({ name, text }) => isHarbour && holds(name, text))
        .map(({ id, name, text, days, time }) => ({
          TrainingID: id,
          TrainingName: name,
          Description: text,
          SessionStartDate: `${daysFromToday(days).toISOString().slice(0, 10)} ${time}`,
          ThumbnailURL: '-',
          ...own,
        })),
      FAQObjects: questions
        .filter(({ ask, answer }) => isHarbour && holds(ask, answer))
        .map(({ id, ask, answer }) => ({ FAQ_ID: id, Question: ask, Answer: answer })),
    };
  }),
};

/** Short keywords come with one byte for each letter, others as UTF-8. */
function readKeyword(text: string): string {
  const bytes = Buffer.from(text.replaceAll(' ', '+'), 'base64');
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes);
  } catch {
    return bytes.toString('latin1');
  }
}

/** What the text of a step holds; its name is not in there. */
function detailOf({ tenant }: LearnerCall, step: StepSeed): Record<string, unknown> {
  if ('course' in step) {
    const course = catalogueOf(tenant).courses.find(({ id }) => id === step.course);
    return { CourseID: step.course, Description: course?.text ?? '', Course_Keyword: course?.name ?? '' };
  }
  return step.step === 'ASSESSMENT' ? { Ref_Assestment_ID: step.id, Description: step.name } : {};
}
