import { hhmmssTOsec, secTOhhmmss } from '../../src/wire/times.ts';
import { forLearner, Refusal, withKey, type Call, type Calls, type LearnerCall } from '../calls.ts';
import type { CourseSeed } from '../seed/catalogue.ts';
import type { Progress } from '../seed/progress.ts';
import { dayText, daysFromToday, momentText } from '../times.ts';
import { catalogueOf, progressOf, type Tenant, type World } from '../world.ts';
import { assessmentCatalogue, lastAttemptOf, resultOf } from './assessments.ts';
import { asksForFeedback, courseForm, feedbackOf } from './givenfeedback.ts';
import { priceOf } from './orders.ts';
import { topicRows } from './topics.ts';

export const courseCalls: Calls = {
  'GET v1/courses/CourseListWithTopic': forLearner(everything),
  'GET v1/courses/Assigned': forLearner(everything),
  'GET v1/courses/Details': forLearner((call) => {
    const course = catalogueOf(call.tenant).courses.find(({ id }) => id === call.query.number('CourseID'));
    if (!course) return { topics: [], courses: [], competency: [] };
    return {
      topics: topicsOf(call.tenant),
      courses: [courseRow(call, course)],
      competency: (course.skills ?? []).map((skill) => {
        const [name = '', level = ''] = skill.split(': ');
        return {
          CompetencyType: name,
          CompetencyName: name,
          ProficiencyName: level,
          Color: catalogueOf(call.tenant).skillColours[name],
        };
      }),
    };
  }),
  'GET v1/courses/CourseWithTopic': forLearner(everything),
  /** What has become hers, and where she has been since that day; all others as ids only. */
  'GET v1/courses/GetLatest': forLearner((call) => {
    const { learner, query, world } = call;
    const since = Date.parse(query.text('LastSyncDate'));
    const all = everything(call);
    const isNews = ({ id }: { readonly id: number }) =>
      query.number('CourseID')
        ? id === query.number('CourseID')
        : world.enrolled.has(`${learner.id}/Vorode/${id}`) ||
          Number(progressOf(world, learner.id, id).lastOpened ?? 0) >= since;
    return {
      ...all,
      courses: all.courses.filter(isNews),
      activeIds: all.courses.map(({ id }) => ({ courseID: id })),
    };
  }),
  'POST v1/courses/Synced': forLearner(() => true),

  /** A film goes on where it stopped. */
  'POST v1/courses/Launch': forLearner((call) => {
    const progress = progressFor(call);
    call.body.moment('AccessedTime');
    raiseStatus(progress, 'In Progress');
    return [{ AccessedTime: progress.position }];
  }),
  'POST v1/courses/Status': forLearner((call) => {
    const progress = progressFor(call);
    raiseStatus(progress, statusNamed(call.body.text('Course_Status')));
    // The media page and the client mean different things by the same two names.
    const total = call.body.text('TotalAccessTime');
    const current = call.body.has('CurrentSessionTime') ? call.body.text('CurrentSessionTime') : total;
    const [session, position] = call.fromLaunchPage ? [total, current] : [current, total];
    addSession(progress, String(call.body.moment('LastAccessedDate')), hhmmssTOsec(session));
    progress.position = hhmmssTOsec(position) ? position : progress.position;
  }),

  'GET v2/Shared/ObjectLastActionDetails': forLearner((call) => {
    const { world, learner, query } = call;
    if (query.text('LIObjectType') === 'ASSESSMENT') return lastAttemptOf(call, query.number('LIObjectID'));
    const progress = progressOf(world, learner.id, query.number('LIObjectID'));
    return [
      {
        LinkObjectStatus: '-',
        ObjectStatus: progress.status,
        ObjectAvailibility: 'Launch',
        ObjectCompletionDate: momentText(progress.completed),
        ObjectLastAccessedDate: momentText(progress.lastOpened),
        ObjectScore: progress.score,
        ObjectTotalAccessTime: secTOhhmmss(totalSeconds(progress)),
        ObjectFeedbackStatus: feedbackOf(call, query.number('LIObjectID'), 'Complete'),
      },
    ];
  }),
  'GET v2/Shared/ObjectCompetency': forLearner(({ tenant }) => {
    const { courses, skillColours } = catalogueOf(tenant);
    return courses.flatMap(({ id, skills = [] }) =>
      skills.map((skill) => {
        const [name = ''] = skill.split(': ');
        return { ObjectID: id, Color: skillColours[name], CompetencyType: name };
      }),
    );
  }),

  'GET v1/Catalogue/CatalogueListWithTopic': withKey(catalogueFor),
  'GET v1/Catalogue/CatalogueTopicList': forLearner((call) =>
    (isAboutAssessments(call) ? assessmentCatalogue(call).topics : topicsOf(call.tenant)).slice(
      call.query.number('StartCount'),
      call.query.number('Count'),
    ),
  ),
  'GET v1/Catalogue/CatalogueTopicObject': forLearner((call) => {
    const topic = call.query.number('TopicID');
    if (isAboutAssessments(call))
      return {
        assessmentList: assessmentCatalogue(call).assessmentList.filter(({ Topic_ID }) => Topic_ID === topic),
      };
    return { courses: wholeCatalogue(call).courses.filter(({ topicId }) => !topic || topicId === topic) };
  }),
  'POST v1/Catalogue/Enroll': forLearner(({ world, learner, body }) => {
    world.enrolled.add(`${learner.id}/${body.text('ModuleType')}/${body.number('Module_ID')}`);
    return 'MODULEENROLLED';
  }),
  'GET v1/Home/Related': withKey((call) => {
    const { world, tenant, learner, query } = call;
    const topic = query.number('TopicID');
    const start = query.number('StartIndex');
    return catalogueOf(tenant)
      .courses.filter((course) => course.topic === topic)
      .slice(start, start + query.number('Count'))
      .map((course) => ({
        id: course.id,
        topicId: course.topic,
        type: 'VORODE',
        isEnrolled: learner && hasJoined(call, course) ? 1 : 0,
        name: course.name,
        thumbnailURL: pictureOf(course),
        status: learner ? progressOf(world, learner.id, course.id).status : '-',
      }));
  }),
};

export const totalSeconds = ({ sessions }: Progress) =>
  [...sessions.values()].reduce((sum, one) => sum + one, 0);

/** A session that is reported again counts once, with its longest time. */
export function addSession(progress: Progress, session: string, seconds: number): void {
  progress.sessions.set(session, Math.max(seconds, progress.sessions.get(session) ?? 0));
  progress.lastOpened = new Date();
}

/** What is completed stays completed. */
export function raiseStatus(progress: Progress, status: Progress['status']): void {
  const order = ['NOTSTARTED', 'In Progress', 'Completed', 'Equivalent Completed'];
  if (order.indexOf(status) <= order.indexOf(progress.status)) return;
  progress.status = status;
  if (status === 'Completed') progress.completed = new Date();
}

/** The learner begins anew, as organisations ask for when a course has changed. Her time stays. */
export function setBack(progress: Progress): void {
  const now = new Date();
  const nothing = { status: 'NOTSTARTED', score: '-', assessmentAttempts: 0, completed: undefined } as const;
  Object.assign(progress, { ...nothing, values: {}, moved: now, began: now, setBack: now });
}

/** Pages, client and packages write a status in many ways: "InProgress", "incomplete", "COMPLETED", "passed" … */
export function statusNamed(text: string): Progress['status'] {
  const plain = text.toLowerCase().replace(/[^a-z]/g, '');
  if (plain === 'completed' || plain === 'complete' || plain === 'passed') return 'Completed';
  return plain === '' || plain.startsWith('not') ? 'NOTSTARTED' : 'In Progress';
}

export function progressFor({ world, tenant, learner, body }: LearnerCall): Progress {
  const course = body.number(body.has('courseID') ? 'courseID' : 'CourseID');
  if (!catalogueOf(tenant).courses.some(({ id }) => id === course))
    throw new Refusal(404, `The learner has no course ${course}.`);
  return progressOf(world, learner.id, course);
}

const topicsOf = (tenant: Tenant) => topicRows(tenant, catalogueOf(tenant).courses);

const wholeCatalogue = (call: Call) => ({
  topics: topicsOf(call.tenant),
  courses: catalogueOf(call.tenant).courses.map((course) => courseRow(call, course)),
});

/** What the learner has. */
function everything(call: Call) {
  const { topics, courses } = wholeCatalogue(call);
  return { topics, courses: courses.filter(({ IsEnrolled }) => IsEnrolled !== 'NO') };
}

const hasJoined = ({ world, learner }: Call, { id, offered }: CourseSeed) =>
  !offered || (!!learner && world.enrolled.has(`${learner.id}/Vorode/${id}`));

const isAboutAssessments = ({ query }: Call) => query.text('CatalogueType').toUpperCase() === 'ASSESS';

/** Visitors see the catalogue without anybody's progress. */
function catalogueFor(call: Call) {
  if (isAboutAssessments(call)) return assessmentCatalogue(call);
  if (call.query.text('CatalogueType') !== 'vorode') return { LearningPath: [] };
  return wholeCatalogue(call);
}

/** Below the organisation's own address. */
export const pictureOf = ({ picture }: CourseSeed) => (picture ? `/pictures/${picture}.svg` : '-');

/** Where a course starts. The client puts the organisation's scheme or address in front. */
export function launchOf(
  { id, play }: CourseSeed,
  host: string,
): { launchURL: string; courseStartFile: string } {
  if (play.type === 'SCORM Course')
    return {
      launchURL: play.folder.startsWith('/') ? play.folder : `/courses/${id}`,
      courseStartFile: 'index.html?lang=en',
    };
  if (play.type === 'Microlearning Course')
    return { launchURL: `http://${host}/courses/${id}`, courseStartFile: 'index.html' };
  return {
    launchURL: `${host}${'file' in play ? `/media/${play.file}` : play.address}`,
    courseStartFile: '',
  };
}

/** What a phone downloads. All folders have one name, as where an organisation sorts by language. */
export function packageOf({ id, play }: CourseSeed, host: string): string {
  if ('file' in play) return `${host}/packages/${id}/en/${play.file}`;
  return 'address' in play ? '-' : `${host}/packages/${id}/en/course.zip`;
}

function courseRow(call: Call, course: CourseSeed) {
  const { world, tenant, learner, host, playHost } = call;
  const progress = learner ? progressOf(world, learner.id, course.id) : undefined;
  const paths = catalogueOf(tenant).paths.filter(({ steps }) =>
    steps.some((step) => 'course' in step && step.course === course.id),
  );
  return {
    id: course.id,
    topicId: course.topic,
    name: course.name,
    type: course.play.type,
    description: course.text,
    shortDescription: course.text,
    longDescription: course.text,
    thumbnailURL: pictureOf(course),
    ...launchOf(course, playHost),
    downloadURL: packageOf(course, host),
    isMobileCompatible: true,
    Course_Time: course.minutes,
    duration: `${course.minutes} min`,
    Course_Width: 1100,
    Course_Height: 700,
    CourseOrientations: 'Landscape',
    isLaunchInNewWindow: !course.inPage,
    SessionTimeSendByCourse: 'Yes',
    courseLevel: course.level,
    courseMandatory: course.mandatory ? 1 : 0,
    IsCourseExpired: course.expired ? 'Yes' : 'No',
    courseStartDate: dayText(daysFromToday(course.starts ?? -60)),
    courseCreateDate: dayText(daysFromToday(-90)),
    courseUpdatedDate: '2026-10-05T08:00:00',
    CourseAssignmentDateTime: dayText(daysFromToday(-60)),
    // The newest has the lowest.
    AssignmentOrder: 100_000 - course.id,
    DueDateTime: course.due ? dayText(daysFromToday(course.due)) : 'NA',
    CourseExpiredOn: course.expired ? dayText(daysFromToday(-20)) : 'NA',
    providerName: course.provider ?? '',
    // What a learner has is not marked.
    ...(!hasJoined(call, course) && { IsEnrolled: 'NO' }),
    IsCertificate: !!course.certificate,
    certificateURL: '',
    LearningPathIDs: paths.map(({ id }) => id).join(', ') || 'null',
    FF_ID: asksForFeedback(tenant) ? courseForm : 0,
    feedback_Form: feedbackOf(call, course.id, 'Complete'),
    AddToCart: '',
    price: priceOf(tenant, course),
    authorName: '',
    ...ratings(world, course),
    ...tests(call, course, !!progress?.status.endsWith('Completed')),
    ...progressFields(progress),
  };
}

function progressFields(progress: Progress | undefined) {
  return {
    courseStatus: progress?.status ?? 'NOTSTARTED',
    Score: progress?.score ?? '-',
    assessmentStatus: '-',
    assessmentAttempts: progress?.assessmentAttempts ?? 0,
    assessmentAttemptsToLock: 0,
    CourseCompletionDate: momentText(progress?.completed),
    lastAccessedDate: momentText(progress?.lastOpened),
    Total_AccessTime: secTOhhmmss(progress ? totalSeconds(progress) : 0),
    Availibility: 'Launch',
    rating: progress?.rating ?? 0,
  };
}

/** The tests around a course. The second one opens when the course is completed. */
function tests(call: Call, { before, after }: CourseSeed, isCompleted: boolean) {
  const first = before ? resultOf(call, before) : undefined;
  const second = after ? resultOf(call, after) : undefined;
  const scoreOf = (test: typeof first) => (test?.percent === undefined ? '' : `${test.percent}%`);
  return {
    PreAssessmentName: first?.name ?? '',
    PreAssessmentstatus: first?.status ?? '',
    PreAssessmentyourhighscore: scoreOf(first),
    PreAssessmentNoOfAttempts: first?.attempts ?? 0,
    PreAssess_Availibility: first?.availability ?? '',
    Pre_ScoreDisplay_Text: first?.counts ?? '',
    Pre_Assestment_ID: before ?? 0,
    PostAssessmentName: second?.name ?? '',
    PostAssessmentStatus: second?.status ?? '',
    PostAssessmentYourHighScore: scoreOf(second),
    PostAssessmentNoOfAttempts: second?.attempts ?? 0,
    PostAssess_Availibility: second && !isCompleted ? 'Locked' : (second?.availability ?? ''),
    Post_ScoreDisplay_Text: second?.counts ?? '',
    PostAssessmentPassingScore: second?.passMark ?? 0,
    Post_Assestment_ID: after ?? 0,
    assessmentDownloadURL: '',
    pre_assessmentLaunchURL: '',
    post_assessmentLaunchURL: '',
  };
}

/** The stars to choose from. Requests name them by their ids. */
export const ratingOptions = [5, 4, 3, 2, 1].map((stars) => ({
  RatingOptionID: 40 + stars,
  RatingOptionValue: String(stars),
  RatingOptionSequence: stars,
}));

/** Stars from colleagues who are not in the seed, and from those who rated here. */
export function ratings(world: World, course: { readonly id: number }) {
  const counts = [0, 2, 5, 21, 70].map(
    (count, index) => (count * (3 + ((course.id * (index + 3)) % 5))) >> 2,
  );
  for (const [key, { rating }] of world.progress)
    if (rating && key.endsWith(`/${course.id}`)) counts[rating - 1] = (counts[rating - 1] ?? 0) + 1;
  const total = counts.reduce((sum, count) => sum + count, 0);
  const stars = counts.reduce((sum, count, index) => sum + count * (index + 1), 0);
  return {
    avgRating: total ? (stars / total).toFixed(1) : '0',
    allRatings: {
      courseID: course.id,
      rating_5: counts[4],
      rating_4: counts[3],
      rating_3: counts[2],
      rating_2: counts[1],
      rating_1: counts[0],
    },
    RatingOption: ratingOptions,
  };
}
