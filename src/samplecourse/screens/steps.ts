/* Narrated screens on which the learner answers more than once. */

/** Two scenes, each with its own narration and question. */
function make010101_45(template: string): void {
  openScreen(template, '.bg_01_45', 'BgFadeIn_ani_01_45');
  // Stays covered until the narration ends: the last argument of followSound takes the cover away.
  cover('.overlay-45');
  show('.scene-first-45');
  hide('.question-45');
  veil('.para-div-45');
  reveal('.image-div-45', 'imgscale_ani');
  const lines = '.para_txt1_45, .para_txt2_45, .para_txt3_45';
  // Each cue builds on the state left by the ones before it. At 17 the lines get their leaving
  // animation, and at 18 they are hidden and the question takes their place, so the animation has
  // the time between to run.
  followSound(
    [
      [
        1,
        () => {
          // The box around the lines was veiled above and has to come back first. Lines two and
          // three are veiled on their own, so that they wait for 4 and 11.
          unveil('.para-div-45');
          veil('.para_txt2_45, .para_txt3_45');
          reveal('.para_txt1_45', 'para-txt_ani');
        },
      ],
      [4, () => reveal('.para_txt2_45', 'para-txt_ani')],
      [11, () => reveal('.para_txt3_45', 'para-txt_ani')],
      [17, () => replaceAnimation(lines, 'para-txt_ani', 'para-txtout_ani')],
      [
        18,
        () => {
          hide(lines);
          show('.question-45');
          reveal('.question-text-45', 'para-txt_ani');
          replaceAnimation('.image-div-45', 'imgscale_ani', 'slide-image_ani');
          // The question is shown as a whole at this cue, so its later parts are veiled here until
          // 23 and 24.
          veil('.question-instruction-45, .question-options-45');
        },
      ],
      [23, () => reveal('.question-instruction-45', 'para-txt2_ani')],
      [24, () => revealOptions('.question-options-45')],
    ],
    () => uncover('.overlay-45'),
  );

  // Mind the two spellings: the number after the hyphen stands for the question, as in
  // .answer-btn-1 and .answer-btn-2, while .answer-btn_1 and .answer-btn_2 are the options that
  // revealOptions animates in both questions.
  listen('.answer-btn-1', 'click', (event) => {
    const right = answeredRight(event);
    cover('.overlay-45');
    reveal('.feedback-45', 'feedback_IN_ani');
    setImage('.image-div-45-1 img', 'Media/eng/images/010101-45/2.png');
    addClass('.bg_01_45', 'greyedOut');
    veil('.nextScene');
    // The way on comes only when the feedback sound is over, whether the answer was right or
    // wrong.
    playFeedback(`010101-45/${right ? 'rightFB_1' : 'wrongFB_1'}`, () => {
      reveal('.nextScene', 'para-txt2_ani');
      uncover('.overlay-45');
      takeLostFocus('.nextScene');
    });
    showVariant(right, '.correctFD1-45', '.incorrectFD1-45');
  });
  listen('.nextScene', 'click', showSecondScene);
}

function showSecondScene(): void {
  hide('.question1-overlay, .feedback-45, .scene-first-45');
  removeClass('.para_txt1_45, .para_txt2_45, .para_txt3_45', 'para-txtout_ani');
  // The second question uses these classes again. An animation does not restart on an element that
  // still carries its class, so they are taken off here.
  removeClass('.question-instruction-45, .answer-btn_1, .answer-btn_2', 'para-txt_ani', 'para-txt2_ani');
  removeClass('.image-div-45', 'slide-image_ani');
  removeClass('.bg_01_45', 'greyedOut');
  showWithContent('.scene-second-45');
  reveal('.sen2-img-div', 'imgscale_ani');
  hide('.thought-bubble, .sen2-img-div2, .image-div-relative, .question-45');
  veil('.sen2_txt1-div, .sen2_txt2-div, .sen2_txt3-div, .sen2_txt4-div');
  cover('.overlay-45');
  // Both scenes play through the same player, so the listeners of the first are dropped before the
  // second sound is loaded.
  unlisten('.audioPlayer', 'timeupdate');
  loadClickAudio('Media/eng/audio/010101-45/010101-45_2');
  hideLoader();
  followSound(
    [
      [1, () => reveal('.sen2_txt1-div', 'para-txt_ani')],
      [16, () => reveal('.sen2_txt2-div', 'para-txt_ani')],
      [
        22,
        () => {
          // The picture starts to leave at 22 and is hidden at 23, when the next one comes in.
          replaceAnimation('.sen2-img-div', 'imgscale_ani', 'para-txtout_ani');
          hide('.sen2_txt1-div, .sen2_txt2-div');
        },
      ],
      [
        23,
        () => {
          hide('.sen2-img-div');
          reveal('.sen2-img-div2', 'imgscale_ani');
          reveal('.sen2_txt3-div', 'para-txt_ani');
        },
      ],
      [34, () => reveal('.sen2_txt4-div', 'para-txt_ani')],
      [
        41,
        () => {
          hide('.sen2_txt3-div, .sen2_txt4-div, .sen2-img-div2');
          show('.image-div-relative, .question-45');
          unveil('.question-45');
          reveal('.two-men', 'imgscale_ani');
          reveal('.thought-bubble', 'submit_155_ani');
          // Held back for the cues at 44 and 45, as the box around them has just been shown.
          veil('.q2txt2, .q2btn1');
          reveal('.q2txt1', 'para-txt_ani');
        },
      ],
      [44, () => reveal('.q2txt2', 'para-txt2_ani')],
      [45, () => revealOptions('.q2btn1')],
    ],
    () => uncover('.overlay-45'),
  );

  relisten('.answer-btn-2', 'click', (event) => {
    const right = answeredRight(event);
    cover('.question1-overlay');
    showWithContent('.feedback-45-2');
    setImage('.two-men', 'Media/eng/images/010101-45/sen2_img4.png');
    setImage('.thought-bubble', 'Media/eng/images/010101-45/thought bubble_2.png');
    addClass('.bg_01_45', 'greyedOut');
    // Unlike after the first question, the end of this sound enables the way to the next screen.
    playFeedback(`010101-45/${right ? 'rightFB_2' : 'wrongFB_2'}`, blinkEnableMyNextButton);
    showVariant(right, '.correctFD-45', '.incorrectFD-45');
  });
}

function replaceAnimation(target: string, old: string, animation: string): void {
  removeClass(target, old);
  addClass(target, animation);
}

/**
 * Also serves the ten statements' class names for options: the box is unveiled first, then its two
 * buttons come in with different animations.
 */
function revealOptions(options: string): void {
  unveil(options);
  reveal('.answer-btn_1', 'para-txt_ani');
  reveal('.answer-btn_2', 'para-txt2_ani');
}

/** Ten statements, one after another. */
function make010101_101_a(template: string): void {
  setMarkup('.template-container .content', template);
  // A copy, because shift removes entries. Working on STATEMENTS itself would leave nothing for a
  // second visit to this screen.
  const waiting = [...STATEMENTS];
  const putUpStatement = (): void => {
    const statement = waiting.shift();
    if (!statement) return;
    const number = Rules.twoDigits(statement.questionId);
    setText('.number_section', number);
    setMarkup('.question_patch p', statement.questionText);
    // The handler holds on to its own statement, so it must replace the one before it. Otherwise
    // an earlier statement would judge the same click as well.
    relisten('.answer-btn', 'click', ({ currentTarget }) => {
      // The id of a button is the answer it stands for: id "1" becomes 1 and is right where
      // questionAnswer is 1.
      const right = Number((currentTarget as HTMLElement).id) === statement.questionAnswer;
      // The feedback sounds have no cues; those of the narration must not run again with them.
      unlisten('.audioPlayer', 'timeupdate', followCues);
      cover('.overlay-101-a');
      reveal('.feedback-101', 'popup');
      veil('.next-button-cyk');
      loadClickAudio(`Media/eng/audio/010101-101-a/${right ? 'right' : 'wrong'}_${number}`);
      hideLoader();
      followSound([], () => {
        uncover('.overlay-101-a');
        unveil('.next-button-cyk');
        takeLostFocus('.next-button-cyk');
      });
      setText('.feedback-text', right ? "That's correct" : "That's incorrect");
      setText('.feedback-reason', statement.reason);
      all('.feedback-101').forEach(({ classList }) => classList.toggle('feedback-wrong', !right));
      // A statement leaves the list when it is put up, so the list is already empty while the
      // tenth is being answered. Only then does the button for another statement give way to the
      // one for the next screen.
      if (waiting.length > 0) return;
      hide('.next-button-cyk');
      blinkEnableMyNextButton();
    });
  };

  putUpStatement();
  // Hides everything inside first; in the reverse order the two containers shown next would be
  // hidden again.
  hide('.bg_01_101_a *');
  show('.bg_01_101_a, .container-101a, .screen_one_101');
  addClass('.bg_01_101_a', 'fade_IN_ani');
  cover('.overlay-101-a');
  reveal('.screen_text_1', 'para-txt_ani');
  listen('.next-button-cyk', 'click', () => {
    removeClass('.feedback-101', 'popup');
    putUpStatement();
    all('.question_patch')[0].focus();
  });
  // The answer handler above uses this constant before its declaration in the text. That works
  // because it is read at a click, after this call has returned; putUpStatement itself already ran
  // and must not read it directly.
  const followCues = followSound(
    [
      [5, () => reveal('.screen_Itext', 'para-txt_ani')],
      [
        6,
        () => {
          show('.screen_two_101');
          hide('.question-options-101');
          reveal('.number_section', 'submit2_155_ani');
          reveal('.question_patch', 'submit_155_ani');
        },
      ],
      [
        8,
        () => {
          show('.question-options-101');
          reveal('.answer-btn_1', 'para-txt_ani');
          reveal('.answer-btn_2', 'para-txt2_ani');
        },
      ],
    ],
    () => uncover('.overlay-101-a'),
  );
}
