/* A question about a few short stories. For other courses: no screen of this one has it. */

/** Every field of their records is a list whose first entry holds the value. */
type Entry<T = object> = readonly [
  T & { readonly _style?: string; readonly _text?: string; readonly _cdata?: string },
];

/**
 * Lists are nested as in the type above, so the code reads through [0] or a one-element pattern at
 * each level. A required list that arrives empty makes those reads throw.
 */
interface ScenarioSection {
  readonly content: Entry<{
    readonly Scenarios: Entry<{
      readonly Scenario: readonly { readonly information1: Entry; readonly information: Entry }[];
    }>;
  }>;
  readonly image: Entry;
  readonly questionHeader?: Entry;
  readonly question: Entry<{
    readonly options: Entry<{
      /** "mcss" has one right answer, "mcms" several. */
      readonly _type: string;
      readonly value: readonly { readonly optionValue: Entry; readonly optionDisplay: Entry }[];
    }>;
  }>;
  readonly submitButton: Entry;
  /** "0" or "1" for each option, joined by ",". */
  readonly correctAnswer: Entry;
  readonly feedback: Entry<
    Readonly<Record<'feedbackTitle' | 'feedbackCorrectContent' | 'feedbackIncorrectContent', Entry>>
  >;
}

interface ScenarioPage {
  readonly background: Entry;
  readonly content: Entry<{ readonly secondSection: readonly [ScenarioSection] }>;
}

function makeMCQWithScenarios(template: string, { background, content }: ScenarioPage, _: Position): void {
  setMarkup('.template-container .content', `<div id="container">${template}</div>`);
  setStyle('#container', { background: background[0]._text ?? '' });
  hide('.playAssets');
  // Comes before the label listeners below, because the option labels are created in this call.
  makeMCQWith3Scenarios_new2(all('#container .sectionSecond')[0], content[0].secondSection[0]);
  if (!is_touch_device()) return;
  listen('#container label', 'click', ({ currentTarget }) => {
    // Serves a label whose input stands right after it. The options built below hold their input
    // inside the label and have no sibling after it, so the check passes them by and they are not
    // clicked twice.
    const beside = (currentTarget as HTMLElement).nextElementSibling;
    if (beside instanceof HTMLInputElement) beside.click();
  });
}

function makeMCQWith3Scenarios_new2(_section: HTMLElement, record: ScenarioSection): void {
  // Searches the page anew at each call, so it also finds what an earlier setMarkup has just put
  // in.
  const within = (selector: string): HTMLElement[] => all(`#container .sectionSecond ${selector}`);
  const [{ Scenarios }] = record.content;
  const stories = Scenarios[0].Scenario.map(
    ({ information1, information }) =>
      `<div class="scenario"><p><b>${information1[0]._cdata}</b></p><p>${information[0]._cdata}</p></div>`,
  );
  setMarkup(within('.medium-9 .right-margin-zero'), stories.join(''));
  // The pictures arrive with the stories, so this has to follow setMarkup. The width is measured
  // when a picture loads: at 801 it floats left, at 800 it does not, and a later resize changes
  // nothing.
  for (const picture of within('.scenario img'))
    listen(picture, 'load', () => setStyle(picture, { float: innerWidth > 800 ? 'left' : 'none' }));

  const [{ _text: image = '', _style: imageStyle = '' }] = record.image;
  setImage(within('.RightImage'), image);
  within('.RightImage').forEach((picture) => picture.setAttribute('style', imageStyle));
  const [{ _style: questionStyle = '', options }] = record.question;
  within('.content-background').forEach((area) => area.setAttribute('style', questionStyle));
  // Without a header the place is emptied, so no text of the template stays there.
  const header = record.questionHeader?.[0]._cdata;
  setMarkup(within('.medium-3 > :first-child'), header ? `<div>${header}</div>` : '');

  const [{ _type, value: choices }] = options;
  // Anything but "mcms" becomes a radio button. The shared name "mcq" is what makes radio buttons
  // exclude one another.
  const kind = _type === 'mcms' ? 'checkbox' : 'radio';
  const rows = choices.map(
    ({ optionValue, optionDisplay }, n) => `
      <div id="question_style${n}">
        <span class="tickmark" id="question-${n}" hidden></span>
        <label class="lblStyle">
          <input type="${kind}" class="option checkbox optionDisable" name="mcq" id="mcq-option-${n}"
            value="${optionValue[0]._text}">
          ${optionDisplay[0]._cdata}
        </label>
      </div>`,
  );
  setMarkup(within('.options'), rows.join(''));
  // Collected after the rows are in the page, and in the order of the record's options. The answer
  // string below depends on that order.
  const inputs = within('.optionDisable') as HTMLInputElement[];
  // Goes through all inputs, because a radio button that loses its mark to another fires no change
  // event of its own.
  listen(inputs, 'change', () => inputs.forEach((input) => input.classList.toggle('check', input.checked)));

  const [{ _text: label = '', _style: labelStyle = '' }] = record.submitButton;
  const submit = within('.content-background .btnSubmit');
  setText(submit, label);
  submit.forEach((button) => button.setAttribute('style', labelStyle));
  listen(within('.btnSubmitClickMe'), 'click', () => show(within('.RightImageContainer2')));
  if (getCurrentScreen().interactiveLocknext === 'true')
    setTimeout(() => addClass('.nav_style :is(#next, #next2)', 'disableNavigation'), 500);

  const [{ feedbackTitle, feedbackCorrectContent, feedbackIncorrectContent }] = record.feedback;
  setMarkup(within('.feedback-container p'), feedbackTitle[0]._cdata ?? '');
  relisten(submit, 'click', () => {
    // One answer only: the listener goes, the button is made unusable and the inputs are locked
    // before the judging starts.
    unlisten(submit, 'click');
    setUsable(submit, false);
    inputs.forEach((input) => (input.disabled = true));
    // join without an argument puts commas between the entries. With the second and third of three
    // options ticked this gives "0,1,1", which must equal the record's text exactly. A partly
    // right choice is wrong, and so is a record with spaces after its commas.
    const chosen = inputs.map(({ checked }) => (checked ? '1' : '0')).join();
    const right = chosen === record.correctAnswer[0]._text;
    // The pattern takes the first entry of whichever list applies.
    const [text] = right ? feedbackCorrectContent : feedbackIncorrectContent;
    const panel = within('.feedback-container');
    setMarkup(within('.rfeedbackContent'), text._cdata ?? '');
    // Both verdict classes are cleared first, so that the panel never carries the two together.
    removeClass(panel, 'cyk_right_feedback', 'cyk_wrong_feedback');
    addClass(panel, ...(right ? ['cyk_right_feedback'] : ['cyk_wrong_feedback', 'fd_cont', 'animated']));
    show([...panel, ...within(right ? '.feedback_tickmark' : '.feedback_wrongtickmark')]);
    show(within('.hover_tooltip'));
  });
}
