/* One question of the assessment. The assessment arms it and judges the answer. */

function makeMCQWithSingleScenarioRadio(template: string, topicData: PageRecord | undefined): void {
  hide('.LoaderAnimation, .playAnimation, .playAssets');
  setMarkup('.template-container .content', `<div id="container">${template}</div>`);
  show('.footer-ovarlay');
  hide('.main_quiz_bg');
  addClass('.ass_padding', 'AssessmenttextBG_ani');
  removeblinkerMyNextButton();

  // Without a record, each text below falls back to an empty string, so the screen is emptied and
  // no error is thrown.
  const { title, logo, questionText, questionHeader, optionsData, feedback } = topicData?.content ?? {};
  setMarkup('.tittle p', title?.text ?? '');
  all('.question-logo').forEach((holder) => holder.setAttribute('style', logo?.style ?? ''));
  setMarkup('.question-logo', logo?.text ?? '');
  setMarkup('.question p', questionText?.text ?? '');
  setMarkup('.question-instruction-text2', questionHeader?.text ?? '');
  setMarkup('.feedback-container p', feedback?.feedbackTitle ?? '');
  // assessmentScreenCount counts from 0, so a count of 0 is labelled Q.1.
  setText('.question span', `Q.${assessmentScreenCount + 1}`);

  // The first entry of optionsDetails settles the control for all the options. A type other than
  // these two gives an empty string, which the browser treats as a text field.
  const kind = { mcss: 'radio', mcms: 'checkbox' }[optionsData?.optionsDetails[0].type ?? ''] ?? '';
  const options = optionsData?.option.map(
    ({ optionValue, optionDisplay }) => `
      <div class="question-option">
        <div class="buttonQuiz optionsQuiz">
          <input type="${kind}" class="option" name="saq" id="${optionValue}" value="${optionValue}">
          <label class="dataQuiz optionsQuiz" for="${optionValue}"><span></span><p>${optionDisplay}</p></label>
        </div>
      </div>`,
  );
  setMarkup('.options', options?.join('') ?? '');

  // Circles are numbered from 1 and include the current question: at a count of 2, circles 1 to 3
  // are coloured.
  for (let circle = 1; circle <= assessmentScreenCount + 1; circle += 1) {
    setStyle(`.circle_${circle}_ass`, { backgroundColor: '#0C54A0' });
  }
  // Leaves the current question out: at a count of 2 the first two pieces are hidden, at 0 none.
  piecesArr.slice(0, assessmentScreenCount).forEach((piece) => hide(`.hide_box_${piece}`));
}
