import { secTOhhmmss } from '../../src/wire/times.ts';
import { forLearner, Refusal, type Calls, type LearnerCall } from '../calls.ts';
import type { PathSeed, StepSeed } from '../seed/catalogue.ts';
import { documents } from '../seed/library.ts';
import { dayText, daysFromToday, momentText } from '../times.ts';
import { catalogueOf, fullName, type Learner, progressOf, type World } from '../world.ts';
import { resultOf } from './assessments.ts';
import { keepCertificate } from './certificates.ts';
import { launchOf, packageOf, pictureOf, ratings, totalSeconds } from './courses.ts';
import { pathForm, starsOf } from './feedback.ts';
import { asksForFeedback, courseForm, feedbackOf, hasAnswered } from './givenfeedback.ts';
import { documentAddress, hasRead } from './library.ts';

export const learningPathCalls: Calls = {
  'GET v1/LearningPath/Assigned': forLearner((call) =>
    catalogueOf(call.tenant)
      .paths.filter(({ inner }) => !inner)
      .map((path) => listRow(call, path)),
  ),
  'GET v1/LearningPath/StepDetails': forLearner((call) =>
    pathsNamed(call, 'LearningPathID').map((path) => masterRow(call, path)),
  ),
  'GET v1/LearningPath/:id': forLearner((call) =>
    pathsNamed(call, 'LearningPath_ID').flatMap((path) => stepRows(call, path)),
  ),
  /**
   * The percentage follows from the steps. Only two kinds are done by this: those that take place elsewhere, whose
   * reports name the path in place of the step, and those that the learner may leave out.
   */
  'POST v1/LearningPath/Status': forLearner((call) => {
    const { steps } = findPath(call, 'Ref_LP_ID');
    const type = call.query.text('ModuleName').toUpperCase().replace('AGENDA', 'TMS');
    const id = call.query.number('Module_ID');
    if (call.query.text('Action') !== 'Percentage') return;
    const step = ['TMS', 'SURVEY', 'ASSIGNMENT'].includes(type)
      ? steps.find((one) => one.step === type && !isDone(call, one))
      : steps.find((one) => 'missed' in one && one.course === id);
    if (step) reports(call.world).add(reportOf(call, step));
  }),
  'POST v1/LearningPath/DocumentViewCount': forLearner((call) => {
    findPath(call, 'Ref_LP_ID');
  }),
  'GET v1/CertificatesDetails/ShowCertificateList': forLearner((call) =>
    catalogueOf(call.tenant)
      .paths.filter((path) => path.certificate && percentageOf(call, path) === 100)
      .map(({ id, name }) => ({
        ref_Course_id: id,
        CertificateUrl: keepCertificate(call.world, {
          organisation: call.tenant.name,
          learner: fullName(call.learner),
          subject: name,
          date: dayText(new Date()),
          score: '',
        }),
      })),
  ),
};

/** One path, or none: links may be older than its withdrawal. */
const pathsNamed = ({ query, tenant }: LearnerCall, name: string) =>
  catalogueOf(tenant).paths.filter(({ id }) => id === query.number(name));

const findPath = (call: LearnerCall, name: string) => pathOf(call, call.query.number(name));

function pathOf({ tenant }: LearnerCall, id: number): PathSeed {
  const path = catalogueOf(tenant).paths.find((one) => one.id === id);
  if (!path) throw new Refusal(404, `The learner has no learning path ${id}.`);
  return path;
}

/** The module that a step opens. */
function moduleOfStep(call: LearnerCall, step: StepSeed): { readonly id: number; readonly name: string } {
  if ('course' in step) return courseOf(call, step.course);
  if ('path' in step) return pathOf(call, step.path);
  return 'document' in step ? documentOf(step.document) : step;
}

function documentOf(id: number) {
  const document = documents.find((one) => one.id === id);
  if (!document) throw new Refusal(404, `There is no document ${id}.`);
  return document;
}

const reportOf = ({ learner }: LearnerCall, step: StepSeed) =>
  `${learner.id}/${'course' in step ? step.course : 'id' in step && step.id}`;

/** "learner/step" of what learners reported as done. */
function reports({ notes }: World): Set<string> {
  const set = (notes.get('path reports') as Set<string> | undefined) ?? new Set();
  notes.set('path reports', set);
  return set;
}

function isDone(call: LearnerCall, step: StepSeed): boolean {
  const isReported = () => reports(call.world).has(reportOf(call, step));
  switch (step.step) {
    case 'VORODEING':
      return (
        progressOf(call.world, call.learner.id, step.course).status.endsWith('Completed') ||
        (!!step.missed && isReported())
      );
    case 'LEARNINGPATH':
      return percentageOf(call, pathOf(call, step.path)) >= step.condition;
    case 'ASSESSMENT':
      return /Passed|Completed/.test(resultOf(call, step.id)?.status ?? '');
    case 'LIBRARY':
      return hasRead(call, step.document);
    default:
      return isReported();
  }
}

/** A step that asks for nothing opens the next one at once, but counts only when the learner has begun it. */
const isCounted = (call: LearnerCall, step: StepSeed) =>
  isDone(call, step) ||
  (step.step === 'VORODEING' &&
    step.condition === 'NOT STARTED' &&
    progressOf(call.world, call.learner.id, step.course).status !== 'NOTSTARTED');

const percentageOf = (call: LearnerCall, { steps }: PathSeed) =>
  Math.floor((steps.filter((step) => isCounted(call, step)).length * 100) / steps.length);

const hasJoined = ({ learner, world }: LearnerCall, { id, offered }: PathSeed) =>
  !offered || world.enrolled.has(`${learner.id}/LearningPath/${id}`);

function common(call: LearnerCall, path: PathSeed) {
  const percentage = percentageOf(call, path);
  return {
    Description: path.text,
    ExpiryDate: daysFromToday(path.expires).toISOString().slice(0, 19),
    DueDateTime: dayText(daysFromToday(path.due)),
    IsEnrolled: hasJoined(call, path) ? 'YES' : 'NO',
    IsManagerApprove: path.offered && hasJoined(call, path) ? 'YES' : 'NO',
    EquivalentStatus: '',
    // Once answered there is nothing left to ask.
    Ref_FF_ID:
      asksForFeedback(call.tenant, 'LEARNINGPATH') && !hasAnswered(call, pathForm, path.id) ? pathForm : 0,
    Rating: starsOf(call, 'LEARNINGPATH', path.id),
    RatingOption: ratings(call.world, path).RatingOption,
    CompletionDate: percentage === 100 ? momentText(new Date()) : 'NA',
    percentage,
  };
}

function listRow(call: LearnerCall, path: PathSeed) {
  const { percentage, ...rest } = common(call, path);
  return {
    REF_LP_ID: path.id,
    LearningPath_Name: path.name,
    ...rest,
    percentage,
    Status: percentage === 100 ? 'Completed' : percentage ? 'In Progress' : 'Not Started',
    ExtraDetails: [
      { LabelName: 'CHAPTER', ExtraValue: path.steps.length },
      { LabelName: 'VIDEO', ExtraValue: filmsIn(call, path) },
    ].filter(({ ExtraValue }) => ExtraValue),
    isCertificate: path.certificate,
    thumbnailURL: '-',
  };
}

const filmsIn = (call: LearnerCall, { steps }: PathSeed) =>
  steps.filter((step) => 'course' in step && courseOf(call, step.course).play.type === 'Video Course').length;

function stepRows(call: LearnerCall, path: PathSeed) {
  const { percentage, ...rest } = common(call, path);
  return path.steps.map((step, index) => ({
    REF_LP_ID: path.id,
    LearningPath_Name: path.name,
    ...rest,
    Percentage: percentage,
    LP_STEP: step.step,
    LP_STEP_NO: index + 1,
    CONDITION: step.condition,
    LP_COURSEID: 'course' in step || step.step === 'ASSESSMENT' ? moduleOfStep(call, step).id : 0,
    LP_CATEGORYID:
      'course' in step
        ? courseOf(call, step.course).topic
        : (resultOf(call, moduleOfStep(call, step).id)?.topic ?? 0),
    LP_BATCHID: step.step === 'TMS' ? step.id : 0,
    ISCERTIFICATE: path.certificate ? 1 : 0,
    StepDetails: JSON.stringify([stepDetail(call, step)]),
  }));
}

function courseOf({ tenant }: LearnerCall, id: number) {
  const course = catalogueOf(tenant).courses.find((one) => one.id === id);
  if (!course) throw new Refusal(404, `The learner has no course ${id}.`);
  return course;
}

function stepDetail(call: LearnerCall, step: StepSeed) {
  if (step.step === 'ASSESSMENT') {
    const result = resultOf(call, step.id);
    return {
      Ref_Assestment_ID: step.id,
      Assessment_Status: result?.status ?? 'Not Started',
      Assesment_Date: momentText(result?.date),
      Availability: 'Launch',
    };
  }
  if (!('course' in step)) {
    return {
      Attended: isDone(call, step) ? 1 : '',
      TrainingClosureDate: '',
      Availability: 'Launch',
    };
  }
  const course = courseOf(call, step.course);
  const progress = progressOf(call.world, call.learner.id, course.id);
  return {
    CourseID: course.id,
    Course_Status: progress.status,
    FeedBack: feedbackOf(call, course.id, 'Submitted'),
    CourseCompletion_Date: momentText(progress.completed),
    Availability: 'Launch',
    Description: course.text,
    Course_Keyword: '',
  };
}

function ownStars(call: LearnerCall, step: StepSeed): number {
  if ('course' in step) return progressOf(call.world, call.learner.id, step.course).rating;
  return 'document' in step ? starsOf(call, 'DOCUMENT', step.document) : 0;
}

const ratingId = (stars: number) => 80 + stars;

function masterRow(call: LearnerCall, path: PathSeed) {
  const { percentage, ...rest } = common(call, path);
  return {
    Ref_LearningPath_ID: path.id,
    LearningPathName: path.name,
    ...rest,
    ExpiryDate: dayFor(call.learner, daysFromToday(path.expires)),
    DueDateTime: dayFor(call.learner, daysFromToday(path.due)),
    Percentage: percentage,
    // A step names the one that the learner gave it.
    RatingOption: rest.RatingOption.map((option) => ({
      ...option,
      RatingID: ratingId(option.RatingOptionSequence),
    })),
    IsExpired: path.expires < 0 ? 'YES' : 'NO',
    TemplateFileUrl: '',
    DocumentUrl: path.steps.flatMap(({ documents = [] }, index) =>
      documents.map((one) => ({
        StepNo: index + 1,
        ...(typeof one === 'string'
          ? { DocumentID: 0, DocumentUrl: one }
          : { DocumentID: one, DocumentUrl: documentAddress('', documentOf(one)).replaceAll('/', '\\') }),
      })),
    ),
    IsCertificate: path.certificate ? 1 : 0,
    StepDetails: path.steps.map((step, index) => ({
      Step: step.step,
      StepNo: index + 1,
      Condition: step.condition,
      FeedBack: '-',
      FeedBackID: 0,
      IsMandatory: true,
      ModuleExpiry: 'NA',
      skip_If_Expire: false,
      skip_If_Locked: false,
      StageCompleted: '-',
      ModuleRatingID: ownStars(call, step) && ratingId(ownStars(call, step)),
      StepObjectCode: '',
      IsTimedStep: false,
      IsTemporaryLock: false,
      IsMobileCompatible: true,
      ...moduleOf(call, step, isPassable(call, path.steps[index - 1])),
    })),
  };
}

/** As the learner's profile wants dates. */
function dayFor({ dateFormat = 1 }: Learner, date: Date): string {
  const [day, month, year] = dayText(date).split('/');
  return [
    [day, month, year],
    [year, month, day],
    [month, day, year],
  ][dateFormat - 1]!.join('/');
}

const isPassable = (call: LearnerCall, step?: StepSeed) =>
  !step || step.condition === 'NOT STARTED' || 'missed' in step || isDone(call, step);

/** What each kind of step calls done. */
const DONE = {
  ASSESSMENT: 'Passed',
  ASSIGNMENT: 'Passed',
  LEARNINGPATH: 'Completed',
  LIBRARY: 'Viewed',
  SURVEY: 'Completed',
  TMS: 'Present',
} as const;

/** And what it says before, where that is not "Not Started". */
const OPEN: Readonly<Record<string, string | undefined>> = { LIBRARY: 'Not Viewed', TMS: 'Not Attended' };

function moduleOf(call: LearnerCall, step: StepSeed, isOpen: boolean) {
  const Availability = isOpen ? 'Launch' : 'Locked';
  if (!('course' in step)) {
    const path = 'path' in step ? pathOf(call, step.path) : undefined;
    const test = step.step === 'ASSESSMENT' ? resultOf(call, step.id) : undefined;
    const completed = path && percentageOf(call, path) === 100 ? new Date() : test?.date;
    return {
      ModuleID: moduleOfStep(call, step).id,
      ModuleName: moduleOfStep(call, step).name,
      ModuleDescription: path?.text ?? '',
      ModuleType: '',
      ModuleStatus:
        test?.status ?? (isDone(call, step) ? DONE[step.step] : (OPEN[step.step] ?? 'Not Started')),
      ModuleScore: path ? percentageOf(call, path) : (test?.percent ?? ''),
      StageCompleted: path
        ? `${path.steps.filter((one) => isDone(call, one)).length}/${path.steps.length}`
        : '-',
      ModuleDuration: 0,
      ModuleLaunchUrl: 'document' in step ? documentAddress(call.host, documentOf(step.document)) : '',
      ModuleStartFile: '',
      ModuleDownloadUrl: '-',
      ThumbnailUrl: '-',
      CompletionDate: completed ? momentText(completed) : 'NA',
      IsCertificate: !!test || !!path?.certificate,
      Availability,
    };
  }
  const course = courseOf(call, step.course);
  const progress = progressOf(call.world, call.learner.id, course.id);
  const { launchURL, courseStartFile } = launchOf(course, call.playHost);
  return {
    ModuleID: course.id,
    FeedBackID: asksForFeedback(call.tenant) ? courseForm : 0,
    FeedBack: feedbackOf(call, course.id, 'Submitted'),
    ModuleName: course.name,
    ModuleDescription: course.text,
    ModuleType: course.play.type,
    ModuleStatus: progress.status === 'NOTSTARTED' ? 'Not Started' : progress.status,
    ModuleScore: progress.score,
    // Files are measured, packages estimated.
    ...('file' in course.play
      ? { ModuleTimeBase: 'fixed', ModuleDuration: course.minutes * 60 }
      : { ModuleTimeBase: '', ModuleDuration: course.minutes }),
    ModuleLaunchUrl: launchURL,
    ModuleStartFile: courseStartFile,
    ModuleDownloadUrl: packageOf(course, call.host),
    ModuleOrientations: 'Landscape',
    ModuleLaunchWidth: 1100,
    ModuleLaunchHeight: 700,
    ModuleTopicID: course.topic,
    SessionTimeSendByCourse: 'Yes',
    LaunchInNewWindow: !course.inPage,
    LastAccessedDate: momentText(progress.lastOpened),
    TotalAccessTime: secTOhhmmss(totalSeconds(progress)),
    ThumbnailUrl: pictureOf(course),
    CompletionDate: progress.completed ? momentText(progress.completed) : 'NA',
    IsCertificate: !!course.certificate,
    Availability,
    ...(step.missed === 'expired' && {
      ModuleExpiry: dayFor(call.learner, daysFromToday(-10)),
      skip_If_Expire: true,
      Availability: 'Expired',
    }),
    ...(step.missed === 'locked' && { skip_If_Locked: true, Availability: 'Locked' }),
  };
}
