/* What the learner has done, how it is stored with the host, and what the host is told of the outcome. */

/** Sets up the flags of a course in which nothing is done yet. */
function arrayAdded(): void {
  const { structure } = JSONStructure[0];
  arrayScorm = Rules.freshFlags(structure);
  totalPages = Rules.countPages(structure);
  const pull = structure.course.module.at(-1)?.topic[0].topicBreadCrum[0].pull ?? 0;
  assessmentScoreArray = structure.courseType === 'Assessment' ? Array.from({ length: pull }, () => '0') : [];
  initTempStatus();
}

function initTempStatus(): void {
  TempStatus = Rules.flagsText(arrayScorm);
}

/** Takes over stored flags that fit the course; false when they don't. */
function validateSuspendDataWithStructure(stored: string): boolean {
  const flags = Rules.matchingFlags(stored, arrayScorm);
  if (!flags) return false;
  arrayScorm = flags;
  initTempStatus();
  return true;
}

function updateSuspendDataInArrayScorm(stored: string): void {
  arrayScorm = Rules.mergedFlags(stored, arrayScorm);
}

function makrPageComplete({ module, topic, screen }: Position): void {
  const dot = `#page_${module}_${topic}_${screen}`;
  removeClass(dot, 'debu_in_progress');
  addClass(dot, 'debu_completed');
  arrayScorm[module][topic][screen] = '1';
  initTempStatus();
  saveProgress();
}

/** Stores the flags with the learner's position. */
function saveProgress(): void {
  const { module, topic, screen } = USERSTATE;
  const completed = `${completedModule.join()}|${completedTopic.join()}`;
  sendSuspendData(TempStatus, `~${module},${topic},${screen}~${completed}~${Controller.lang}`);
}

/** The only writer of the suspend data. */
function sendSuspendData(flags: string, position: string): void {
  const scores = `${currScorePer}|${HighScorePer}|${pageCompletedPercent}`;
  setLMSData(
    'bookmarkdata',
    Rules.storedFlags(flags, JSONStructure[0].structure.courseType) +
      `${position}~${assessmentScoreArray.join()}~${AssessmentAttempt}~${scores}`,
  );
  setCompletion();
}

/** Tells the host the outcome, once there is one. */
function setCompletion(): void {
  const { courseType, assessmentScore } = JSONStructure[0].structure;
  const { passingScore } = assessmentScore;
  const { failedStatus } = Controller;
  const status = Rules.lessonStatus({
    courseType,
    passingScore,
    failedStatus,
    percentage,
    flags: arrayScorm,
  });
  if (status) setCompletionStatus(status);
}

function setScoreVal(result: number): void {
  const score = Rules.scoreToWrite(Controller.ScoreType, getLMSData('score') ?? '', result);
  if (score !== undefined) setScore(score);
  HighScorePer = Math.max(HighScorePer, result);
}

/** Records the current topic as completed. */
function setCompleted(): void {
  const topic = `${USERSTATE.module}_${USERSTATE.topic}`;
  if (!completedTopic.includes(topic)) completedTopic.push(topic);
}

/** Records the current module as completed. */
function setModuleCompleted(): void {
  const { module } = USERSTATE;
  if (!completedModule.some((done) => Number(done) === module)) completedModule.push(module);
}

/** How often a text occurs in another. */
function getMatchCount(search: string, text: string): number {
  return text.split(search).length - 1;
}
