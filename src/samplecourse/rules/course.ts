/**
 * The course tree and the records beside it. Flags are texts and are compared exactly: "On" is not "on".
 * The engine adds the optional fields while the page runs; nothing stores them.
 */
export interface Course {
  courseTitle: string;
  courseType: string;
  AssessmentType: string;
  indexPage: { type: string };
  audioName: string;
  menuType: { type: string };
  CertificateOption: { status: string };
  assessmentScore: { passingScore: string };
  course: {
    enableNext: string;
    menuType: string;
    navigationMode: string;
    _navigationMode?: string;
    style: string;
    logo: { image: string };
    breadcrum: { style: string };
    footer: { style: string };
    bottom: { style: string };
    container: { style: string };
    module: CourseModule[];
  };
}

export interface CourseModule {
  moduleBreadCrum: [{ title: string; visible: string; type?: string }];
  topic: CourseTopic[];
  visible?: string;
  visited?: boolean;
  id?: number;
}

export interface CourseTopic {
  topicBreadCrum: [TopicBreadCrum];
  screen: CourseScreen[];
  visible?: string;
  type?: string;
  visited?: boolean;
  completed?: boolean;
  id?: string;
}

export interface TopicBreadCrum {
  title: string;
  visible: string;
  type?: string;
  pull?: number;
  nextQuestion?: string;
  showResultButton?: string;
  BeginScreen?: string;
  xmlName?: string;
  audioName?: string;
}

export interface CourseScreen {
  templateID: string;
  xmlName: string;
  audioName?: string;
  interactiveLocknext?: string;
  forcelockNext?: string;
  playPauseEnabled?: string;
  sliderEnabled?: string;
  setNo?: string;
  title?: string;
  feedbackpopup?: string;
  visible?: string;
  lockNext?: string;
  _lockNext?: string;
  eos?: string;
  audioButton?: string;
  visited?: boolean;
  isCorrect?: boolean;
}

/** Where the learner is: indexes from 0, and whether a question is on screen. */
export interface Position {
  module: number;
  topic: number;
  screen: number;
  assessment: boolean;
}

export function isAssessment(topic: CourseTopic): boolean {
  return topic.topicBreadCrum[0].type === 'assessment';
}

/**
 * Leaves out what a course hides. In a module that is marked as visible, only topics and screens with the same mark
 * count, and one alone may stand without a list.
 */
export function normalizeCourse({ course }: Course): void {
  const visible = <T extends { visible?: string }>(nodes: T | T[]): T[] =>
    (Array.isArray(nodes) ? nodes : [nodes]).filter(({ visible }) => visible === 'true');
  for (const module of visible(course.module)) {
    module.topic = visible(module.topic);
    for (const topic of module.topic) topic.screen = visible(topic.screen);
  }
}

/** A record of the page registry; each kind of page has the fields it needs. */
export interface PageRecord {
  type?: string;
  content?: PageContent;
  /** Video screens: the file for a window at least as wide as high, and the one for a higher window. */
  video_horizontal?: string;
  video_vertical?: string;
  backgroundimage?: string;
  transcript?: string;
  /** Help and resources. */
  items?: Readonly<Record<string, string>>[];
  /** Glossary. */
  alphabets?: { id: string; letter: string }[];
  wordlist?: GlossaryTerm[];
}

export interface GlossaryTerm {
  id: string;
  word: string;
  desc: string;
}

interface StyledText {
  text?: string;
  style?: string;
}

export interface PageContent {
  style?: { style: string };
  image?: { cacheImages: string };
  logo?: StyledText;
  title?: StyledText;
  questionText?: StyledText;
  questionHeader?: StyledText;
  submitButton?: StyledText;
  feedback?: Record<
    | 'feedbackTitle'
    | 'feedbackContent'
    | 'feedbackError'
    | 'feedbackCorrectContent'
    | 'feedbackIncorrectContent',
    string
  >;
  correctAnswer?: { answers: string };
  optionsData?: {
    /** "mcss" has one right answer, "mcms" several. */
    optionsDetails: [{ type: string }];
    option: { optionDisplay: string; optionValue: string }[];
  };
  Scenarios?: { style: string; RowsOrCols: string; className: string };
  CertificateHeading?: string;
  CertificateText?: string;
}
