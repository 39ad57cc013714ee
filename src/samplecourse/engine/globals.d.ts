/* Types of the page that no script declares. */

type Course = import('../rules/course').Course;
type CourseModule = import('../rules/course').CourseModule;
type CourseTopic = import('../rules/course').CourseTopic;
type CourseScreen = import('../rules/course').CourseScreen;
type Position = import('../rules/course').Position;
type PageRecord = import('../rules/course').PageRecord;
type GlossaryTerm = import('../rules/course').GlossaryTerm;
type Flags = import('../rules/progress').Flags;

/** The rules that tests call directly; one script on the page. */
declare const Rules: typeof import('../rules');

/** Templates by file name, made from the folder `templates`. */
declare const htmlData: { JSONData: Record<string, string> };

/** The course's pictures, relative to `Media/eng/images/`; the build lists them. */
declare const imgList: readonly string[];

/** What the host offers to a SCORM 1.2 course. */
interface RuntimeApi {
  LMSInitialize(empty: string): string;
  LMSGetValue(element: string): string | number;
  LMSSetValue(element: string, value: string | number): string;
  LMSCommit(empty: string): string;
  LMSFinish(empty: string): string;
  LMSGetLastError(): string;
  LMSGetErrorString(code: string): string;
  /** Shows a document on a phone; not every host can. */
  showPDF?(path: string): void;
}

interface Window {
  API?: unknown;
  /** Set by the launch page: "web" or "mobileapp". */
  mobileApp?: string;
}

/** Settings of the progress ring; a `data-circle-…` attribute of the ring holds over them. */
interface RingSettings {
  element: string | Element;
  startTime?: number;
  maxValue?: number;
  counter?: number;
  dialWidth?: number;
  size?: string;
  fontSize?: string;
  fontColor?: string;
  skin?: string;
  triggerPercentage?: boolean;
  type?: string;
}

/** Settings and version stamps; element 0 holds them all. */
type CourseConfig = [
  {
    Controller: {
      settings: Record<'lms' | 'defaultLanguage' | 'webservice' | 'ScoreType' | 'failedStatus', string>;
    };
    Engine: { Version: string; Date: string };
    Delivery: { Version: string; Date: string };
  },
];
