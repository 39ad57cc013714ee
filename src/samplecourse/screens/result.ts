/* What follows the last question: the result, what to do next, and the certificate. */

/** Scores the attempt, tells the host, and fills the result panel. */
function showResult(): void {
  const { assessmentScore, CertificateOption } = courseStructure;
  // Must be set before recordAttempt and resultMarkup run, because both read this shared value
  // instead of taking it as an argument.
  percentage = Rules.percentRight(assScore, numberofQuesToPull ?? 0);
  // Reaching the mark exactly is a pass: 80 against 80 passes, 79 does not. A passing score that
  // is not a number makes the comparison false, so the attempt counts as failed.
  const passed = percentage >= Number(assessmentScore.passingScore);
  recordAttempt();
  setMarkup('.AssessmentResultPopup', resultMarkup(passed));
  // Has to follow setMarkup, which creates the certificate button. With the option at "off", a
  // passed panel keeps only its way out.
  if (!passed || CertificateOption.status === 'off') hide('.certificate-action');
  askedScreens().forEach((screen) => (screen.isCorrect = false));

  // The buttons exist only once the panel is filled. The panel holds the two retake buttons after
  // a fail and the certificate button after a pass, so some of these selectors find nothing in it.
  listen('.asmtrestartbtnClickBtn', 'click', restartTest);
  listen('.asmtjumpBeginebtnClickBtn', 'click', jumpToBegin);
  listen('.asmtExitbtnClickBtnFail', 'click', () => document.getElementById('exit')?.click());
  // percentage is read at the click, not when the listener is attached.
  listen('.asmtCertificationbtnClick', 'click', () => showCertificate(percentage));
}

/**
 * Takes percentage as showResult has just set it. The verdict is not handed in, so a pass and a
 * fail go through the same calls. The save stands after the score and the completion calls, so
 * that it runs once they have been made.
 */
function recordAttempt(): void {
  AssessmentAttempt += 1;
  currScorePer = percentage;
  // Back to 0, so the next attempt is numbered from Q.1 again.
  assessmentScreenCount = 0;
  fnRandomizeAssessment();
  pullAssessment();
  setScoreVal(percentage);
  makrPageComplete(USERSTATE);
  setCompleted();
  setModuleCompleted();
  setCompletion();
  saveProgress();
  // A second call, half a second after the one above.
  setTimeout(setCompletion, 500);
}

/**
 * Builds text only and touches nothing on the page. The control classes given to action are the
 * ones showResult listens for, so a class renamed here must be renamed there too.
 */
function resultMarkup(passed: boolean): string {
  const action = (icon: string, control: string, label: string, instruction: string, more = ''): string => `
    <div class="result-action ${more}">
      <button type="button" class="${control}" aria-label="${label}: ${instruction}">
        <img alt="" src="Media/eng/images/assessment/${icon}">
      </button>
      <b>${label}</b>
      <span>${instruction}</span>
    </div>`;
  // On iOS there is no exit button: a pass yields a sentence, a fail yields false. The "exit ||
  // ''" in the panel turns that false into nothing; without it the word "false" would be printed.
  const exit = is_IOS()
    ? passed && `<p>Click 'Done' to exit the course.</p>`
    : action('exitAssIcon.png', 'asmtExitbtnClickBtnFail', 'EXIT', 'Click to close the course');
  const actions = passed
    ? [
        action(
          'correct-result.png',
          'asmtCertificationbtnClick',
          'CERTIFICATE',
          'Click to see and print it',
          'certificate-action',
        ),
      ]
    : [
        action(
          'restartAssIcon.png',
          'asmtrestartbtnClickBtn',
          'RE-TAKE TEST',
          'Click to attempt the test again',
        ),
        action(
          'restartCourseIcon.png',
          'asmtjumpBeginebtnClickBtn',
          'RE-TAKE COURSE',
          'Click to view the course again',
        ),
      ];
  return `
    <div class="attemppopUpDiv ${passed ? 'passed' : 'failed'}" id="temp" role="status">
      <div class="yourScoreper">
        <span class="yurscr-img">
          <img alt="" src="Media/eng/images/assessment/${passed ? 'correct' : 'wrong'}-result.png">
        </span>
        <strong>${percentage}%</strong>
      </div>
      <div class="yourScoreText">
        <div class="bottomDiv">
          <p class="assess_result_para1">${passed ? 'Congratulations!' : 'Oops!!'}</p>
          ${passed ? '' : '<p class="assess_result_para2"><b>You have scored below 100%</b></p>'}
        </div>
      </div>
      <div class="yourScoreBtn">${actions.join('')}${exit || ''}</div>
    </div>`;
}

/** Opens a certificate that can be printed. */
function showCertificate(score: number): void {
  // A missing record, or one without these two fields, leaves the heading and the text empty.
  const { CertificateHeading = '', CertificateText = '' } = getTopicData('certication.xml')?.content ?? {};
  const today = new Date();
  const popup = document.createElement('dialog');
  popup.className = 'certificatepopUpDiv';
  popup.innerHTML = `
    <div class="passingCertificate CertificateFont">
      <img class="cerficate_image" alt="" src="Media/eng/images/assessment/certificate.png">
      <div class="CertificateSpacing">
        <h2 class="titleCompletion">${CertificateHeading}</h2>
        <p class="CertificateText">${CertificateText}</p>
        <p class="studentName upper_name"></p>
        <p class="courseName">for completing <b>Careful with data</b></p>
        <p class="date">Date: <span class="currentDate"></span></p>
        <p class="score">Score: <span class="currentScore"></span> %</p>
      </div>
    </div>
    <div class="certificate-controls">
      <button type="button" class="CertificationPrintButton main-btn">
        <img alt="" src="Media/eng/images/print1.png">Print
      </button>
      <p class="itext_portrait">Print only in the Portrait mode.</p>
      <p class="CertificationExitButton">
        Click <button type="button" class="Certificat_exit plain-btn">here</button> to exit the course.
      </p>
      <button type="button" class="certificate-close plain-btn">Back to the result</button>
    </div>`;
  // The dialog has to be in the document first: the selectors below search the page, and showModal
  // throws on a dialog that is not attached.
  document.body.append(popup);
  setText('.studentName', Rules.nameOnCertificate(getHostValue('cmi.core.student_name')));
  // getMonth counts from 0, hence the added 1: the fifth of March starts with 5/3.
  setText('.currentDate', `${today.getDate()}/${today.getMonth() + 1}/${today.getFullYear()}`);
  setText('.currentScore', score);
  listen('.CertificationPrintButton', 'click', () => print());
  listen('.certificate-close', 'click', () => popup.close());
  // The click on the exit control runs its handlers at once, so #noBtn is looked up only after
  // they have finished. The popup is closed first, and a "no" builds a new one with the same
  // score.
  listen('.Certificat_exit', 'click', () => {
    popup.close();
    document.getElementById('exit')?.click();
    listen('#noBtn', 'click', () => showCertificate(score)); // whoever stays is back where they were
  });
  // Covers each way of closing, the Escape key included. Removing the dialog keeps a later
  // certificate from sharing the page with an old .studentName or .currentScore.
  listen(popup, 'close', () => popup.remove());
  popup.showModal();
}
