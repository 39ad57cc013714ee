import type { LaunchKey } from '../../wire/launchkeys';
import { enAppSession, type SessionKey } from './enappsession';

/**
 * What clears a kept value. A sign-out takes what belongs to the session; "remembered" stays only when the learner
 * chose that at the sign-in. The settings of the "tenant" go too, and are asked for anew. Where only somebody else takes
 * the place, they stay, and nothing is remembered.
 */
type ClearedBy = 'sign-out' | 'remembered' | 'tenant' | 'never';

/**
 * Every plain key of the page's local storage. Stored data and other pages know these names: never change one.
 * `launchkeys.ts` says what the keys mean that launch pages share.
 */
const plainKeys = {
  // Course progress that the server may not have yet.
  UserKeyValues: 'never',
  LeftUserKeyValues: 'never',
  KnownPlaces: 'never',
  LeftWatchedRecords: 'never',
  /** Those of them, by attempt and joined by ",", that the support team has heard of. */
  ReportedAttempts: 'never',
  /** The same for results on a phone: a JSON list of learners and courses. */
  ReportedResults: 'never',
  /** The session at a course that plays from a phone's files, as JSON, until those hold its results. */
  phoneAttempt: 'never',

  // Assessments.
  /** Attempts in progress, with answers that the server may not have yet. */
  assess_Activity_Data: 'never',
  /** What quizzes asked of the server, for the support team. */
  assess_log_Data: 'sign-out',

  // The course that runs.
  shouldClose: 'sign-out',
  communicationid: 'sign-out',
  lesson_status: 'sign-out',
  lesson_score: 'sign-out',
  CurrentSessionTime: 'sign-out',
  TotalAccessTime: 'sign-out',
  /** The `WatchedRecord` to which the two times belong: an app that was ended in a film still knows them. */
  watchedFilm: 'sign-out',
  pdfurl: 'sign-out',
  courseLaunchEnvironment: 'sign-out',
  pending_SCORM_data: 'sign-out',
  APIError: 'sign-out',
  singlefilestatus: 'sign-out',
  courseName: 'sign-out',
  learningPathId: 'sign-out',
  /** Its id. */
  courseId: 'sign-out',

  // The way to an item.
  /** Id of the course whose details are open: its download shows there. */
  coursedetailsID: 'sign-out',
  /** "true" while lists and details show what the learner is enrolled in. */
  AssingedCourse: 'sign-out',
  /** Id of the course that is open without belonging to the learner's list. */
  unassingedCourse: 'sign-out',
  /** The learning path that the learner left for an item, and its screen: "details" or "withcoursedetails". */
  launchedFromLP: 'sign-out',
  LPType: 'sign-out',
  /** Path of the module in which the way began. */
  rootmodule: 'sign-out',
  /** The item that a visitor wanted, for after the sign-in. */
  lxptopic: 'sign-out',
  lxpitemid: 'sign-out',
  lxpitemtype: 'sign-out',
  lxpitemname: 'sign-out',
  /** The page that a visitor wanted, as an encrypted token. */
  b2creturnurl: 'sign-out',
  /** "true" while a module shows a page that was opened from another one, and that page's address. */
  islaunchfromextmodule: 'sign-out',
  url_ext: 'sign-out',

  // The frame.
  /** "admin" or "user": the area that an administrator works in. */
  mode: 'sign-out',
  /** Language of the texts that the next start asks for ahead. */
  lngCode: 'never',
  /** The support form attaches it: a picture as a data address. */
  'screen-shot': 'sign-out',
  /** What learners have typed into forms and not sent yet: see `sealOf`. Only the button "Sign out" takes it. */
  typedTexts: 'never',
  /** "1" once the learner has looked at the newest notifications, and when. */
  notificationFirstClick: 'sign-out',
  notificationDateTime: 'sign-out',
  /** Segments of the last notification that was followed, joined by ",". */
  notificationURL: 'sign-out',
  /** There once the learner has put off the feedback that is due. */
  isFeedbackShown: 'sign-out',
  SplashShowed: 'sign-out',
  /** The cart, also at the payment service. */
  USGUID: 'sign-out',
  /** How payments ended, as JSON, until the server has taken it. */
  paymentResults: 'never',

  // The device and its app.
  /** The client's version that ran last. */
  LMSver: 'never',
  /** When a page of the client was last open. */
  closeTime: 'never',
  /** The app package's version that ran last. */
  currentVersion: 'sign-out',
  /** There once the app has said what it needs of the phone. */
  permissions: 'sign-out',
  /** The address of pushed messages, and "YES" once one was opened. */
  token: 'sign-out',
  NotificationReceived: 'sign-out',

  // Who asks.
  /** Tells the server this browser from the learner's others. */
  userdomainId: 'never',
  /** The partner through whom a visitor came, percent-encoded. */
  tp: 'sign-out',
  /** "0" asks for the logo again. */
  logoDownloadFirstTime: 'sign-out',
  thirdPartyLogoDownloadFirstTime: 'sign-out',
} as const satisfies Record<Exclude<LaunchKey, '28' | '30'>, ClearedBy> & Record<string, ClearedBy>;

/** The encrypted store's keys with a name instead of a number. */
const namedKeys = {
  /** The organisation that the learner chose on this phone. */
  selected_org: 'never',
  /** Where a phone keeps the tenant's look. */
  dynamicCSSFolderPath: 'tenant',
  /** Route that a link asked for before the sign-in, as a JSON list. */
  deeplinkReturnURL: 'sign-out',
  /** The learner's choice of course filters. */
  vorode_save_filter_obj: 'sign-out',
  /** And of assessment filters. */
  assessment_save_filter_obj: 'sign-out',
} as const satisfies Record<string, ClearedBy>;

/** All other session values go with the sign-out. */
const sessionKeys: Partial<Record<SessionKey, ClearedBy>> = {
  [enAppSession.defaultLanguage]: 'never',
  [enAppSession.selvinLanguage]: 'never',
  [enAppSession.domainID]: 'tenant',
  [enAppSession.apiId]: 'tenant',
  [enAppSession.apiSecretKey]: 'tenant',
  [enAppSession.DomainObject]: 'tenant',
  [enAppSession.DomainChangeDate]: 'tenant',
  [enAppSession.domainUrl]: 'tenant',
  [enAppSession.domainProtoCol]: 'tenant',
  [enAppSession.languageMaster]: 'tenant',
  [enAppSession.remember]: 'remembered',
  [enAppSession.username]: 'remembered',
  [enAppSession.PassWord]: 'remembered',
  [enAppSession.arn]: 'remembered',
  [enAppSession.euin]: 'remembered',
  [enAppSession.bxnARNtype]: 'remembered',
  [enAppSession.bxnEUINtype]: 'remembered',
  [enAppSession.couponCodeRequired]: 'remembered',
  [enAppSession.couponCode]: 'remembered',
};

export type TypedTextsKey = `typedTexts/${string}`;

export const hasDrafts = (): boolean =>
  Object.keys(localStorage).some((key) => key.startsWith('typedTexts/'));

export type PlainKey = keyof typeof plainKeys | TypedTextsKey;
/** A key of the encrypted store. */
export type StoreKey = SessionKey | keyof typeof namedKeys;

const clearedBy: Readonly<Record<string, ClearedBy | undefined>> = {
  ...sessionKeys,
  ...namedKeys,
  ...plainKeys,
};

const declared = [...Object.keys(clearedBy), ...Object.values(enAppSession).map(String)];

/** Whether it is the client's own, and no course's. */
export const isDeclared = (key: string): boolean => declared.includes(key.split('/')[0]);

const whatClears = (key: string): ClearedBy | undefined =>
  // "LeftUserKeyValues/7" is one of the values of "LeftUserKeyValues".
  clearedBy[key.split('/')[0]];

/** Such a value may be the only copy of what a learner did. */
export const isNeverCleared = (key: string): boolean => whatClears(key) === 'never';

/**
 * The plain values of the local storage, for the start script, services and screens alike. A full storage is no
 * matter here: what it does not take lasts until the page is left (`outlastFullStorage`).
 */
export const kept = {
  get: (key: PlainKey): string | null => localStorage.getItem(key),
  set: (key: PlainKey, value: string): void => localStorage.setItem(key, value),
  /** Whether there is a value, plain or encrypted. */
  has: (key: PlainKey | StoreKey): boolean => localStorage.getItem(String(key)) !== null,
  /** Removes plain and encrypted values. */
  remove: (...keys: readonly (PlainKey | StoreKey)[]): void => {
    for (const key of keys) localStorage.removeItem(String(key));
  },
  /** Clears by the table, and whatever stands in no table. Where the encrypted store is at hand, call its `clear`. */
  clear: (by: 'sign-out' | 'other learner'): void => {
    const stays: (ClearedBy | undefined)[] = ['never'];
    if (by === 'other learner') stays.push('tenant');
    // The sign-in writes this key only for those who want to be remembered.
    else if (kept.has(enAppSession.remember)) stays.push('remembered');
    // What a full storage did not take is in no list of its keys.
    for (const key of new Set([...Object.keys(localStorage), ...declared])) {
      if (!stays.includes(whatClears(key))) localStorage.removeItem(key);
    }
  },
};

/** For the functions of `leftrecords.ts` and `watchedrecords.ts`, which launch pages call with their own storage. */
export const keptRecords = localStorage;
