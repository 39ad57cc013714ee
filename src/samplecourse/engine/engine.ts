/* Starts the course proper: at its first screen, or where the learner stopped. */

var Engine = { initialize: startEngine, showNextPage, showPrevPage };

function startEngine(): void {
  assessmentType = getCourseStructure().AssessmentType;
  fnRandomizeAssessment();
  pullAssessment();
  completeStatus = getLMSData('completion_status') ?? '';
  startSubtitle = true;
  arrayAdded();
  if (bookmarkIndexData.trim()) {
    if (!validateSuspendDataWithStructure(bookmarkIndexData)) {
      updateSuspendDataInArrayScorm(bookmarkIndexData);
      initTempStatus();
    }
    askToResume();
  } else {
    initialize();
    renderUI();
    showTopic();
  }
  createDedubDots();
}

function askToResume(): void {
  hide('.contentShadow');
  show('.overlayBlack, .bookmark_Popup');
  relisten('.book_yes', 'click', () => leavePrompt(true));
  relisten('.book_no', 'click', () => leavePrompt(false));
  document.querySelector<HTMLElement>('.bookmark_Popup .book_yes')?.focus();
}

function leavePrompt(resume: boolean): void {
  const stored = Rules.storedProgress(bookmarkIndexData, courseStructure);
  initialize();
  hide('.overlayBlack, .bookmark_Popup');
  show('.contentShadow');
  AssessmentAttempt = stored.attempts;
  HighScorePer = stored.highScore;
  pageCompletedPercent = stored.pagesPercent;
  renderUI();
  if (resume) {
    ({ completedModule, completedTopic } = stored);
    const { module, topic, screen } = stored.position;
    showTopicbookMark(module, topic, screen);
  } else {
    jumpToPage(0, 0, 0);
  }
}
