import { forLearner, Refusal, type Calls, type LearnerCall } from '../calls.ts';
import { findCourse, fullName, progressOf, catalogueOf } from '../world.ts';
import { ratingOptions, ratings } from './courses.ts';
import { asksForFeedback, courseForm, given } from './givenfeedback.ts';

/** The form that managers fill in about their people. */
const managerForm = 2;

const options = ['Not at all', 'A little', 'Mostly', 'Very much'].map((FRating_DisplayValue, at) => ({
  Ref_FRT_ID: at + 1,
  FRating_DisplayValue,
}));
const ask = (id: number, category: string, text: string, type: 'Objective' | 'Text', needed = false) => ({
  Ref_CQM_ID: id,
  QuestionType: type,
  Feedback_Question: text,
  IsMandatory: needed,
  Feedback_CategoryName: category,
  CategoryViewOnFeedback: true,
});
/** The form about whole learning paths. */
export const pathForm = 3;

const forms = new Map([
  [
    courseForm,
    [
      ask(11, 'The course', 'Did it help you with your work?', 'Objective'),
      ask(12, 'The course', 'Was its length right?', 'Objective'),
      ask(13, 'In your words', 'What will you do differently from now on?', 'Text', true),
      ask(14, 'In your words', 'Anything that we should change?', 'Text'),
    ],
  ],
  [
    managerForm,
    [
      ask(21, 'At work', 'Does the learner use what the course taught?', 'Objective'),
      ask(22, 'At work', 'Where do you see it?', 'Text'),
    ],
  ],
  [pathForm, [ask(31, 'The path', 'Did the steps come in the right order?', 'Objective')]],
]);

/** What the learner has finished, as far as the organisation asks about it. */
const finished = ({ world, tenant }: LearnerCall, learner: number) =>
  asksForFeedback(tenant)
    ? catalogueOf(tenant).courses.filter(({ id }) =>
        progressOf(world, learner, id).status.endsWith('Completed'),
      )
    : [];

const starsPlace = (learner: number, type: string, id: number) =>
  `stars/${learner}/${type.toUpperCase()}/${id}`;

/** What a learner gave a document or a path; 0 for nothing yet. */
export const starsOf = ({ learner, world }: LearnerCall, type: string, id: number): number =>
  (world.notes.get(starsPlace(learner.id, type, id)) as number | undefined) ?? 0;

export const feedbackCalls: Calls = {
  'GET v1/FeedBack/Form': forLearner(({ query }) => {
    const form = query.number('ManagerFeedBackID') || query.number('FeedbackID');
    query.number('ModuleID');
    return [{ FeedbackForm: forms.get(form) ?? [], FeedbackRating: options }];
  }),
  'POST v1/FeedBack/Form': forLearner(({ world, learner, body }) => {
    const form = body.number('managerFeedBackID') || body.number('feedBackID');
    const questions = forms.get(form);
    if (!questions) throw new Refusal(404, `There is no feedback form ${form}.`);
    const answered = `${body.text('ratingValue')}${body.text('answerText')}`.match(/\d+#.*?#\|/gs) ?? [];
    if (answered.length !== questions.length)
      throw new Refusal(400, `The form has ${questions.length} questions, not ${answered.length}.`);
    const about = body.all['reporteeCode'] ?? learner.userCode;
    const person = world.learners.find(({ userCode }) => userCode === about);
    world.notes.set(given(person?.id ?? 0, form, body.number('moduleID')), body.all);
  }),
  'GET v1/FeedBack/Remaining': forLearner((call) => {
    const { world, learner } = call;
    const people = learner.isManager
      ? world.learners.filter((one) => one.tenant === learner.tenant && one !== learner)
      : [];
    return [learner, ...people].flatMap((person) => {
      const form = person === learner ? courseForm : managerForm;
      return finished(call, person.id)
        .filter(({ id }) => !world.notes.has(given(person.id, form, id)))
        .map((course) => ({
          FeedbackType: person === learner ? 'USER' : 'MANAGER',
          isMandatory: course.mandatory ? '1' : '0',
          ModuleID: course.id,
          ModuleName: course.name,
          ModuleType: 'VORODE',
          FF_ID: courseForm,
          MFF_ID: person === learner ? 0 : managerForm,
          ReporteeCode: person === learner ? undefined : person.userCode,
          ReporteeName: person === learner ? undefined : `${fullName(person)}: ${course.name}`,
        }));
    });
  }),
  'GET v1/FeedBack/RemainingRating': forLearner((call) =>
    finished(call, call.learner.id)
      .filter(({ id }) => !progressOf(call.world, call.learner.id, id).rating)
      .map((course) => {
        const { avgRating, allRatings, RatingOption } = ratings(call.world, course);
        return {
          isMandatory: '0',
          ModuleID: course.id,
          ModuleName: course.name,
          ModuleType: 'VORODE',
          avgRating,
          AveRating: [allRatings],
          RatingOption,
        };
      }),
  ),

  /** Option 0 only asks for the summary. */
  'POST v1/FeedBack/Rating': forLearner(({ world, learner, body }) => {
    const id = body.number('ModuleID');
    const option = body.number('OptionID');
    const stars = ratingOptions.find(({ RatingOptionID }) => RatingOptionID === option)?.RatingOptionSequence;
    if (option && !stars) throw new Refusal(400, `There is no rating option ${option}.`);
    const isCourse = body.text('ModuleType').toUpperCase() === 'VORODE' && !!findCourse(id);
    if (stars && isCourse) progressOf(world, learner.id, id).rating = stars;
    else if (stars) world.notes.set(starsPlace(learner.id, body.text('ModuleType'), id), stars);
    const { avgRating, allRatings } = ratings(world, { id });
    return [5, 4, 3, 2, 1].map((Rating) => ({
      Rating,
      AVGRating: avgRating,
      Counts: allRatings[`rating_${Rating}` as 'rating_5'],
      Response: stars ? 'RATING SAVED SUCCESSFULLY' : '',
    }));
  }),
};
