/**
 * Plain local-storage keys by which client and launch pages talk while a course runs. On the web both have one
 * storage; on a phone the client reads and writes the course window's own.
 */
export type LaunchKey =
  /** "yes" once the course has ended and its window can go; "no" from the start. */
  | 'shouldClose'
  /** The attempt record as JSON text, while the server does not have it; else the empty text. */
  | 'UserKeyValues'
  /** Attempt records that wait for a later try, each under this name with "/" and its attempt: see `leftrecords.ts`. */
  | 'LeftUserKeyValues'
  /** Where the server may stand, as attempts here know it: see `places.ts`. */
  | 'KnownPlaces'
  /** What learners have watched and the server does not know yet: a list of `WatchedRecord` texts. */
  | 'LeftWatchedRecords'
  | 'communicationid'
  /** Status and score that the server is known to hold. */
  | 'lesson_status'
  | 'lesson_score'
  /** HH:MM:SS of a film: the time watched in this session, and the play head. */
  | 'CurrentSessionTime'
  | 'TotalAccessTime'
  /** The address of a document that a course wants to show on a phone; whoever opens it empties it. */
  | 'pdfurl'
  /** The browser in which the course runs. */
  | 'courseLaunchEnvironment'
  /** Only launch pages of older installations write it. */
  | 'pending_SCORM_data'
  | 'APIError'
  /** "completed" once a single audio or video file has been played to its end. */
  | 'singlefilestatus'
  /** Written by the client: the open course's name as an encrypted token, and the learning path as plain text. */
  | 'courseName'
  | 'learningPathId'
  /** The client's encrypted signed-in flag. It changes with every sign-in and goes with the sign-out. */
  | '30'
  /** The moment from which the session's time counts, encrypted too. */
  | '28';
