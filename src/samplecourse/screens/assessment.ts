/* The assessment: begin screen, questions in a drawn order, and the picture that the answers uncover. */

/** A whole number from `min` to `max`. Rounding gives the two ends half the chance of the others. */
function randRange(min: number, max: number): number {
  return Math.round(Math.random() * (max - min)) + min;
}

function indexes(): number[] {
  return Array.from({ length: totalAssessmentScreens }, (_, index) => index);
}

/** Draws the order of the questions and of the pieces. */
function fnRandomizeAssessment(): void {
  const random = assessmentType === 'random';
  rand_arr = random ? Rules.drawn(indexes(), randRange) : indexes();
  if (random) randomizePieces();
}

function randomizePieces(): void {
  piecesArr = Rules.drawn(
    indexes().map((index) => index + 1),
    randRange,
  );
}

function pullAssessment(): void {
  rand_Pullarr = assessmentType === 'random' ? Rules.drawn(indexes(), randRange) : indexes();
}

/** The question screens that an attempt can ask. */
function askedScreens(): CourseScreen[] {
  const { courseType, AssessmentType } = courseStructure;
  const { screen, topicBreadCrum } = getCurrentTopic();
  return courseType === 'Assessment' && AssessmentType === 'random'
    ? screen.slice(0, topicBreadCrum[0].pull)
    : screen;
}

function beginScreenMarkup(): string {
  return `
    <img class="begin-picture" alt="" src="Media/eng/images/assessment/ass-logo.png">
    <h2>Check what you know</h2>
    <div class="begin-rules">
      <p>Ten questions show how much of the course stays with you.</p>
      <p>Each answer uncovers one piece of a picture.</p>
      <p>You pass with <b>100 %</b>: ten right answers.</p>
      <p>Choose, then press <b>Submit</b>.</p>
      <p>Submit counts as your answer.</p>
      <p>There is no second try at the same question.</p>
      <p>At the end you see your score in percent.</p>
    </div>
    <p class="begin-wish">Good luck!</p>
    <p class="begin-hint">Click Begin when you are ready.</p>
    <button type="button" class="BeginBtn_assmnt btnBegin main-btn">Begin</button>`;
}

/** Shows the rules once, whenever the learner comes to the assessment from another part of the course. */
function assessment_BeginScreen(markup: string): void {
  setStyle('.footer-wrap', { opacity: '0.5' });
  addClass('.footer-wrap', 'footerOut_ani');
  show('.menu-overlay');
  setInert('#more_btn', true);
  removeblinkerMyNextButton();
  setStyle('.timeBar', { width: '0' });
  setBackground('#play_pause', 'play.svg');
  sliderEnabled = false;
  if (beginScreenInside) return;
  beginScreenInside = true;

  const asked = askedScreens();
  asked.forEach((screen) => (screen.isCorrect = false));
  arrayScorm[USERSTATE.module][USERSTATE.topic] = asked.map(() => '0');
  initTempStatus();

  const [{ audioName }] = getCurrentTopic().topicBreadCrum;
  if (audioName) {
    loadAudio(audioName);
    playAssessmentBeginScreenAudio = true;
  }
  hide('.template-container .content');
  setMarkup('.BeginScreen', markup);
  show('.BeginScreen, .footer-ovarlay');
  setStyle('.nav1', { opacity: '0.5' });
  hideLoader();
  setTimeout(() => {
    disableMyPrevButton();
    removeblinkerMyNextButton();
  }, 1000);

  document.querySelector<HTMLElement>('.btnBegin')?.focus({ preventScroll: true });
  relisten('.btnBegin', 'click', () => {
    hide('.BeginScreen');
    show('.template-container .content, .footer-ovarlay');
    clearAudio();
    playAssessmentBeginScreenAudio = false;
    focusQuestion();
  });
}

/** Arms the question on show; on any other screen, leaves the assessment. */
function checkAssessment(): void {
  const topic = getCurrentTopic();
  USERSTATE.assessment = Rules.isAssessment(topic);
  if (USERSTATE.assessment) {
    numberofQuesToPull = assessmentType === 'random' ? topic.topicBreadCrum[0].pull : totalAssessmentScreens;
    disableMyPrevButton();
    disableMyNextButton();
    verifyAssessment();
  } else {
    beginScreenInside = false;
    hide('.BeginScreen');
    show('.template-container .content');
  }
  updatePagination();
}

/** Submit opens with the first ticked option and closes with the last one taken back. */
function verifyAssessment(): void {
  setText('#correct_ans', currTopicData?.content?.correctAnswer?.answers ?? '');
  setUsable('.btnSubmit', false);
  focusQuestion();
  listen('input.option', 'change', () => {
    const ticked = tickedOptions().length > 0;
    setUsable('.btnSubmit', ticked);
    if (ticked) enableSubmit();
  });
}

/** The next key leads to the first option, and a screen reader reads the question. */
function focusQuestion(): void {
  all('.question')[0]?.focus({ preventScroll: true });
}

function tickedOptions(): HTMLInputElement[] {
  return all('input.option:checked') as HTMLInputElement[];
}

function enableSubmit(): void {
  relisten('.btnSubmit', 'click', () => {
    unlisten('.btnSubmit', 'click');
    setUsable('.btnSubmit', false);
    (all('input.option') as HTMLInputElement[]).forEach((option) => (option.disabled = true));
    judgeAnswer();
    setTimeout(() => {
      removeClass('.ass_padding', 'AssessmenttextBG_ani');
      addClass('.ass_padding', 'AssessmenttextBG_01_ani');
      show('.main_quiz_bg');
      addClass('.main_quiz_bg', 'main_quiz_bg_ani');
    }, 1000);
    setTimeout(uncoverPiece, 2000);
  });
}

function judgeAnswer(): void {
  if (currTopicData?.type !== 'mcq') return;
  const { correctAnswer, feedback } = currTopicData.content ?? {};
  const answers = correctAnswer?.answers ?? '';
  const right = Rules.isRightAnswer(
    tickedOptions().map(({ value }) => value),
    answers,
  );
  const screen = getCurrentScreen();
  screen.isCorrect = right;
  assessmentScoreArray[assessmentScreenCount] = right ? '1' : '0';
  if (right) assScore += 1;

  if (getCurrentTopic().topicBreadCrum[0].nextQuestion === 'true') markOptions(answers.split(','));
  if (screen.feedbackpopup === 'true' && !isLastQuestion()) {
    show('.feedback-container, .rfeedbackContent');
    const text = right ? feedback?.feedbackCorrectContent : feedback?.feedbackIncorrectContent;
    setMarkup('.rfeedbackContent', text ?? '');
  }
}

/** Shows which of the ticked options are right, and the right ones that were missed. */
function markOptions(answers: readonly string[]): void {
  for (const option of all('input.option') as HTMLInputElement[]) {
    const right = answers.some((answer) => answer.toLowerCase() === option.value.toLowerCase());
    if (right) addClass(option, 'correct');
    else if (option.checked) addClass(option, 'incorrect');
  }
}

function isLastQuestion(): boolean {
  return assessmentScreenCount === (numberofQuesToPull ?? 0) - 1;
}

/** Lets the cover of this question's piece fall apart, then goes on. */
function uncoverPiece(): void {
  const cover = `.hide_box_${piecesArr[assessmentScreenCount]}`;
  const tiles = Rules.pieceTiles().map(
    ({ left, top, delay }) => `<i style="left:${left}%;top:${top}%;transition-delay:${delay}s"></i>`,
  );
  setMarkup(cover, tiles.join(''));
  setTimeout(() => {
    setStyle(cover, { background: 'none' });
    removeClass(cover, 'active');
    setTimeout(() => {
      if (isLastQuestion()) {
        showResult();
        hide('.ass_padding, .question');
        show('.AssessmentResultPopup');
      } else {
        assessmentScreenCount += 1;
        showTopic();
      }
    }, 2000);
  }, 600);
}

/** RE-TAKE TEST: the first question of a new draw, without the rules. */
function restartTest(): void {
  revisitAssess = 1;
  show('.footer, .template-container .content');
  hide('.AssessmentResultPopup');
  assScore = 0;
  playAssessmentBeginScreenAudio = false;
  showTopic();
}

/** RE-TAKE COURSE: back to the first screen. What has been done stays done. */
function jumpToBegin(): void {
  hide('.more_overlay, .menu-overlay, .footer-ovarlay, .AssessmentResultPopup');
  setInert('#more_btn', false);
  show('.footer, .pagination-number');
  setStyle('.nav1, .footer-wrap', { opacity: '1' });
  removeClass('.footer-wrap', 'footerOut_ani');
  beginScreenInside = false;
  assScore = 0;
  jumpToPage(0, 0, 0);
}
