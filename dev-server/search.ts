/*
 * Answers the two search calls: a fixed list of popular words, and a search by keyword through the
 * courses and learning paths of the learner's tenant. The keyword is decoded once and then looked
 * for, ignoring case, in the texts of each course and each step of a path.
 */
import { forLearner, type Calls } from './calls.ts';
import { pictureOf } from './courses.ts';
import { catalogueOf } from './world.ts';

export const searchCalls: Calls = {
  'GET v2/Shared/MostSearchedText': forLearner(() => [
    {
      UserMostSearchedText: ' #| cold chain #| exits',
      DomainMostSearchedText: ' #| tide table #| allergens #| rota',
    },
  ]),
  /** Names, texts and keywords that hold the word. The client shows one group for each kind. */
  'GET v1/GlobalSearch/Objects': forLearner(({ tenant, query }) => {
    // The keyword comes in base64, where "+" is a valid character that a query string turns into a
    // space, so it is put back before decoding.
    const keyword = Buffer.from(query.text('Keyword').replaceAll(' ', '+'), 'base64')
      .toString('latin1')
      .toLowerCase();
    // An empty keyword is contained in every text and so finds everything.
    const holds = (...texts: string[]) => texts.some((text) => text.toLowerCase().includes(keyword));
    const { courses, paths, topics } = catalogueOf(tenant);
    return {
      VorodeObjects: courses
        .filter(({ name, text, skills = [] }) => holds(name, text, ...skills))
        .map((course) => ({
          CourseID: course.id,
          CourseName: course.name,
          Description: course.text,
          Ref_Topic_ID: course.topic,
          Topic_Name: topics.find(({ id }) => id === course.topic)?.name,
          Course_Keyword: (course.skills ?? []).map((skill) => skill.split(':')[0]).join(','),
          ThumbnailURL: pictureOf(course),
          IsCatalogue: 0,
          IsEnroll: 1,
        })),
      AssessmentObjects: [],
      LibraryObjects: [],
      TrainingObjects: [],
      FAQObjects: [],
      LearningPathObjects: paths.flatMap(({ id, name, text, steps }) =>
        steps.flatMap((step, index) => {
          // A step either points to a course, whose name is looked up, or carries its own name.
          const title = 'course' in step ? courses.find((one) => one.id === step.course)?.name : step.name;
          // A hit in the path's name or text returns all its steps, a hit in a title only that
          // step.
          if (!holds(name, text, title ?? '')) return [];
          // The step id is built from path and position: the third step of path 7 is 702.
          return {
            REF_LP_ID: id,
            LearningPath_Name: name,
            Description: text,
            ThumbnailURL: '-',
            Ref_Step_ID: id * 100 + index,
            StepDetails: JSON.stringify([{ Name: title }]),
            IsCatalogue: 0,
            IsEnroll: 1,
          };
        }),
      ),
    };
  }),
};
