/*
 * Screens that a narration tells, with one answer at the end. The rows of a screen's table say what comes into view
 * at which second; the classes that they add are animations of the style sheets.
 */

type Cue = import('../rules/cues.ts').Cue;

/** Puts a screen into the content area with everything hidden but its background. */
function openScreen(template: string, background: string, animation: string): void {
  setMarkup('.template-container .content', template);
  hide(`${background} > *`);
  show(background);
  addClass(background, animation);
}

/** Shows elements with their content; the animation brings them in. */
function reveal(target: string, animation: string): void {
  showWithContent(target);
  unveil(target);
  addClass(target, animation);
}

/** Keeps the place of elements that come into view later. */
function veil(target: string): void {
  setStyle(target, { opacity: '0' });
}

function unveil(target: string): void {
  setStyle(target, { opacity: '1' });
}

/** While a cover lies over a screen, its answers take neither clicks nor keys. */
function cover(overlay: string): void {
  show(overlay);
  setInert('.content [data-answers]', true);
}

function uncover(overlay: string): void {
  hide(overlay);
  setInert('.content [data-answers]', false);
}

/**
 * Carries out the rows as the sound reaches them, and `end` after it. A sound that breaks off counts as heard to its
 * end, so that nobody waits for it in vain.
 */
function followSound(cues: readonly Cue[], end: () => void): (event: Event) => void {
  const reach = Rules.cueClock(cues);
  const follow = (): void => {
    currehntTim = playPauseCounter = Math.floor(narrationElement().currentTime);
    reach(currehntTim);
  };
  const finish = (): void => {
    unlisten('.audioPlayer', 'ended error');
    reach(Infinity);
    clearAudio();
    end();
  };
  if (cues.length) listen('.audioPlayer', 'timeupdate', follow);
  relisten('.audioPlayer', 'ended', finish);
  relisten('.audioPlayer', 'error', finish);
  return follow;
}

/** Answers the learner with a sound. What followed the narration no longer does. */
function playFeedback(sound: string, end: () => void): void {
  unlisten('.audioPlayer', 'timeupdate');
  loadClickAudio(`Media/eng/audio/${sound}`);
  hideLoader();
  followSound([], end);
}

/** Shows one variant of a feedback and hides the other. */
function showVariant(right: boolean, correct: string, incorrect: string): void {
  showWithContent(right ? correct : incorrect);
  hide(right ? incorrect : correct);
}

function answeredRight({ currentTarget }: Event): boolean {
  return (currentTarget as HTMLElement).dataset['answer'] === 'true';
}

/** Statements with boxes; the fifth excludes the others. Every choice gets the same feedback. */
function make010101_55(template: string): void {
  openScreen(template, '.bg_01_55', 'fade_IN_ani');
  cover('.overlay-55');
  showWithContent('.question-55');
  addClass('.question-header-55', 'yellow_patch_ani');
  veil('.question-text-55');
  hide('.answer-options, .submit-section');
  setUsable('.submit-btn', false);
  followSound(
    [
      [1, () => reveal('.question-text-55', 'para-txt_ani')],
      [
        5,
        () => {
          show('.answer-options');
          for (const row of [1, 2, 3, 4, 5]) reveal(`.option_${row}_55`, `yellow_option${row}_ani`);
        },
      ],
      [7, () => reveal('.submit-section', 'yellow_option1_ani')],
    ],
    () => uncover('.overlay-55'),
  );

  const boxes = all('input.option-55') as HTMLInputElement[];
  listen(boxes, 'change', ({ currentTarget }) => {
    const changed = currentTarget as HTMLInputElement;
    if (changed.checked) {
      const excluded = changed.id === 'check5' ? boxes.slice(0, 4) : boxes.slice(4);
      excluded.forEach((box) => (box.checked = false));
    }
    setUsable(
      '.submit-btn',
      boxes.some(({ checked }) => checked),
    );
  });
  listen('.submit-btn', 'click', () => {
    cover('.overlay-55');
    hide('.submit-section');
    reveal('.feedback-55', 'feedback_IN_ani');
    boxes.forEach((box) => (box.disabled = true));
    setUsable('.submit-btn', false);
    playFeedback('010101-55/feedback', blinkEnableMyNextButton);
  });
}

/** A belief, a story that tests it, and the question whether one would have noticed. Both answers are welcome. */
function make010101_80(template: string): void {
  openScreen(template, '.bg_01_80', 'fade_IN_ani');
  cover('.overlay-80');
  showWithContent('.question-txt-div80');
  addClass('.qusdiv_img', 'imgscale2_ani');
  veil('.qusdiv_txt');
  const speak = (bubble: number, animation: string): void => {
    hide(`.specch_main_${bubble - 1}`);
    reveal(`.specch_main_${bubble}`, animation);
  };
  followSound(
    [
      [2, () => reveal('.qusdiv_txt', 'txtnew_80_ani')],
      [
        8,
        () => {
          addClass('.qusdiv_img', 'scale_OUT_ani');
          addClass('.qusdiv_txt', 'para-txtout_ani');
          addClass('.question-txt-div80', 'fade2_OUT_ani');
        },
      ],
      [
        9,
        () => {
          hide('.question-txt-div80');
          show('.question-txt2-div80, .qusdiv2_txt');
          reveal('.questxt1_80', 'para-txt_ani');
          veil('.questxt2_80, .questxt3_80');
          revealPair();
        },
      ],
      [14, () => reveal('.questxt2_80', 'para-txt_ani')],
      [22, () => reveal('.questxt3_80', 'para-txt_ani')],
      [
        27,
        () => {
          hide('.question-txt2-div80');
          show('.question-txt3-div80, .qusdiv3_img_div');
          hide('.speech-buule-sec');
          reveal('.qusdiv3_img_1', 'txt2_80_ani');
          reveal('.qusdiv3_img_2', 'fade_IN_ani');
          reveal('.qusdiv3_img_3', 'txt_80_ani');
        },
      ],
      [
        28,
        () => {
          show('.speech-buule-sec');
          hide('.speech-buule-sec > *');
          speak(1, 'speechbubble1_80_ani');
        },
      ],
      [37, () => speak(2, 'speechbubble1_80_ani')],
      [43, () => speak(3, 'speechbubble2_80_ani')],
      [52, () => speak(4, 'speechbubble1_80_ani')],
      [63, () => hide('.specch_main_4')],
      [
        64,
        () => {
          hide('.question-txt3-div80');
          show('.question-80');
          reveal('.question-text', 'txt2_80_ani');
          revealPair();
          hide('.question-instruction, .answer-section, .feedback-container');
        },
      ],
      [71, () => reveal('.question-instruction', 'txt2_80_ani')],
      [72, revealAnswers],
    ],
    () => uncover('.overlay-80'),
  );

  listen('.answer-btn', 'click', () => {
    setUsable('.answer-btn', false);
    setStyle('.question-80', { background: '#353535' });
    setStyle('.question-text p, .question-text span, .question-instruction p', { color: '#B2B2B2' });
    setStyle('.answer-btn', { background: '#B2B2B2' });
    setImage('.qusdiv2_img_1 img', 'Media/eng/images/010101-80/man-5.png');
    setImage('.qusdiv2_img_2 img', 'Media/eng/images/010101-80/man-4.png');
    reveal('.feedback-container', 'feedback_IN_ani');
    playFeedback('010101-80/feedback_80', blinkEnableMyNextButton);
  });
}

/** The two people of the story, beside its beginning and again beside the question. */
function revealPair(): void {
  show('.qusdiv2_img_div');
  reveal('.qusdiv2_img_1', 'imgscale_ani');
  reveal('.qusdiv2_img_2', 'txt_80_ani');
}

function revealAnswers(): void {
  show('.answer-section');
  unveil('.answer-section');
  reveal('.ans-btn-1', 'para-txt_ani');
  reveal('.ans-btn-2', 'para-txt2_ani');
}

function make010101_125(template: string): void {
  openScreen(template, '.bg_01_125', 'fade_IN_ani');
  cover('.overlay-125');
  showWithContent('.question-125');
  addClass('.question-text', 'para-txt_ani');
  veil('.question-instruction, .answer-section');
  showWithContent('.image-container');
  addClass('.female-img', 'leftfade_ani');
  addClass('.male-img', 'rightfade_ani');
  followSound(
    [
      [6, () => reveal('.question-instruction', 'para-txt2_ani')],
      [7, revealAnswers],
    ],
    () => uncover('.overlay-125'),
  );

  listen('.answer-btn', 'click', (event) => {
    const right = answeredRight(event);
    setUsable('.answer-btn', false);
    reveal('.feedback-container', 'feedback_IN_ani');
    playFeedback(`010101-125/${right ? 'rightFB_1' : 'wrongFB_1'}`, blinkEnableMyNextButton);
    showVariant(right, '.correct-feedback', '.incorrect-feedback');
  });
}

/** The declaration. It can be submitted while the narration still speaks, and leads into the assessment. */
function make010101_155(template: string): void {
  openScreen(template, '.bg_01_155', 'fade_IN_ani');
  showWithContent('.container-155');
  addClass('.header-155', 'imgscale_ani');
  veil('.body-155, .submit-section');
  followSound(
    [
      [2, () => reveal('.body-155', 'submit_155_ani')],
      [3, () => reveal('.submit-section', 'submit_155_ani')],
    ],
    () => undefined,
  );

  setUsable('.submit-155', false);
  listen('.submit-checkbox', 'click', ({ currentTarget }) => {
    const { checked } = currentTarget as HTMLInputElement;
    all('.submit-155').forEach(({ classList }) => classList.toggle('disabled', !checked));
    setUsable('.submit-155', checked);
  });
  listen('.submit-155', 'click', () => {
    blinkEnableMyNextButton();
    Engine.showNextPage();
  });
}

function makeeos(template: string): void {
  setMarkup('.template-container .content', template);
  addClass('.module_01_21', 'module_01_21_ani', 'animated');
  addClass('.title_01_21', 'title_01_21_ani', 'animated');
}
