/*
 * What the engine, the frame and the screens share. All of it lasts as long as the page; only what the suspend data
 * carries comes back at the next launch.
 */

/** The screen shown. One record for the whole page: builders that hold it see later moves. */
var USERSTATE: Position = { module: 0, topic: 0, screen: 0, assessment: false };

/** Settings taken from `config` when the page is ready. */
var Controller: {
  readonly paths: Readonly<Record<'Data' | 'Templates' | 'EngineTemplate' | 'EngineImage', string>>;
  readonly lang: string;
  readonly scorm: string;
  readonly service: string;
  readonly ScoreType: string;
  readonly failedStatus: string;
};

/** The course tree, the very record of `JSONStructure`. */
var courseStructure: Course;
var globalcourseStructure: Course;

// The current screen
var topicTemplateId = '';
var templateDataId = '';
var templateAudio = '';
var template = '';
var topicData: PageRecord | undefined;
/** The record that the answer check reads. */
var currTopicData: PageRecord | undefined;
var templateBeginScreen = '';
var xmlName = '';
var templateID = '';
var audioName = '';
/** "true" on the last screen of a course that marks one. */
var lastScreen: string | undefined;
/** "1" while a screen is shown that was completed before; always "0" in the assessment. */
var prevAttempt = '0';

// Progress and results
/** The suspend data as the host gave it at start; blank on a first launch. */
var bookmarkIndexData = '';
var arrayScorm: Flags = [];
/** `arrayScorm` as text. */
var TempStatus = '';
var completedModule: (number | string)[] = [];
var completedTopic: string[] = [];
/** Screens outside the assessment. */
var totalPages = 0;
/** The host's lesson status at the start of this visit. */
var completeStatus = '';
/** Result of the latest attempt of this visit; -1 before any. */
var percentage = -1;
var currScorePer = 0;
var HighScorePer = 0;
var pageCompletedPercent = 0;
var AssessmentAttempt = 0;
/** "1" or "0" for each question of the attempt, in the order asked. */
var assessmentScoreArray: string[] = [];
/** "begin", "middle" or "end" by the share of completed screens. */
var coursestate: 'begin' | 'middle' | 'end' | undefined;

// Assessment
var assessmentType = '';
/** Where the assessment is, and how many questions an attempt draws from. */
var assessmentModNum: number | undefined;
var assessmentTopNum: number | undefined;
var totalAssessmentScreens = 0;
/** Question k of an attempt is the screen `rand_arr[rand_Pullarr[k]]`. */
var rand_arr: number[] = [];
var rand_Pullarr: number[] = [];
/** The begin screen has been shown since the learner came to the assessment. */
var beginScreenInside = false;
var numberofQuesToPull: number | undefined;
/** The question on screen, from 0. */
var assessmentScreenCount = 0;
/** The piece of the picture that each answer uncovers. */
var piecesArr: number[] = [];
var assScore = 0;
/** True until the begin screen's narration has had its turn. */
var playAssessmentBeginScreenAudio = true;
/** 1 after a retake: from then on a new screen leaves the sound alone. */
var revisitAssess = 0;

// Playback
/** Whole seconds of the narration. */
var currehntTim = 0;
var playPauseCounter = 0;
/** The narration has reached its last whole second. */
var audioComplete = false;
var audioLoaded = false;
/** Updates of the narration's position since the screen was rendered. */
var audioCounter = 0;
var videoEnded = true;
var currVideoLoaded = false;
/** The screen has several narration files. */
var fileTemplateType = false;
/** Seconds, done (1) or not (0), and file name of each narration file of such a screen. */
var currTotalDurationArr: [seconds: number, done: number, file: string][] = [];
/** The learner has paused the course. */
var playtState = false;
/** The narration moves the seek bar. */
var sliderEnabled = false;

// Frame
/** The terms of the glossary. */
var keywords: GlossaryTerm[] = [];
var crrLang = 'eng';
var crrSubTitleLang = 'eng';
var displaySubtitle = false;
var startSubtitle = false;
var audioState: 'On' | 'Off' = 'On';
/** The session clock, the one timer that outlives a screen. */
var idTimerTemp: number | undefined;
/** Settings of the progress ring. */
var prefs: RingSettings = { element: '.circlebar' };
/** Steps forward less steps back: the page that is preloaded next. */
var _pageNum = 0;
var cssNum = 0;
