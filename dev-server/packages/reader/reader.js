/* Shows a course as cards, one text after the other, with a question at the end. Keeps its place. */
const words = {
  en: { next: 'Next', back: 'Back', finish: 'Finish', done: 'Done. You can close this window.', again: 'Not quite. Try another answer.', alone: 'Opened without the learning platform: your progress is not kept.' },
  ar: { next: 'التالي', back: 'السابق', finish: 'إنهاء', done: 'انتهيت. يمكنك إغلاق هذه النافذة.', again: 'ليس تمامًا. جرّب إجابة أخرى.', alone: 'فُتحت الدورة خارج منصة التعلم: لن يُحفظ تقدمك.' },
};
const find = (id) => document.getElementById(id);
const element = (name, text, type) => Object.assign(document.createElement(name), { textContent: text, className: type ?? '' });

/** Microlearning pages run in an engine; the launch page says where the course's own files are. */
function courseFolder() {
  // Reading a property of a parent from another site throws. The empty result makes the fetch
  // below look for course.json beside this page.
  try {
    return window.parent.resolvePath || '';
  } catch {
    return '';
  }
}

fetch(`${courseFolder()}course.json`).then((reply) => reply.json()).then((course) => {
  const text = words[course.language];
  document.documentElement.lang = course.language;
  document.documentElement.dir = course.language === 'ar' ? 'rtl' : 'ltr';
  document.title = find('name').textContent = course.name;

  scorm?.LMSInitialize('');
  const pages = course.cards.length + (course.question ? 1 : 0);
  // Pages count from 0, and the question comes after the last card: four cards and a question give
  // pages 0 to 4. A saved 7 opens page 4, and an empty or unreadable place opens page 0.
  let page = Math.min(Number(get('cmi.core.lesson_location')) || 0, pages - 1);
  let wrong = 0;
  let finished = false;
  // On a first visit there is no saved text, JSON.parse throws, and wrong stays 0.
  try {
    wrong = JSON.parse(get('cmi.suspend_data')).wrong || 0;
  } catch {}

  // Runs on every page shown, every answer and on leaving, so a closed window loses little.
  const keep = () => {
    set('cmi.core.lesson_location', page);
    set('cmi.suspend_data', JSON.stringify({ wrong }));
    set('cmi.core.session_time', sessionTime());
    scorm?.LMSCommit('');
  };
  const finish = () => {
    // Set first, so that the pagehide handler does not write again after LMSFinish.
    finished = true;
    if (course.question) {
      set('cmi.core.score.min', 0);
      set('cmi.core.score.max', 100);
      // No wrong answer gives 100, one gives 50, two or more give 0. The count is kept in the
      // suspend data, so reopening the course does not restore the marks.
      set('cmi.core.score.raw', Math.max(100 - 50 * wrong, 0));
    }
    set('cmi.core.lesson_status', 'completed');
    keep();
    scorm?.LMSFinish('');
    find('ring').style.setProperty('--done', 100);
    find('card').replaceChildren(element('p', text.done, 'card'));
    find('back').hidden = find('next').hidden = true;
  };

  const question = ([ask, right, ...others]) => {
    // The seed names the right answer first. Sorting by text takes it out of that fixed place and
    // gives the same order on every visit.
    const options = [right, ...others].sort();
    const hint = Object.assign(element('p', text.again, 'note'), { hidden: true });
    find('next').hidden = true;
    return [
      element('h1', ask),
      ...options.map((option) => {
        const button = element('button', option, 'option');
        button.onclick = () => {
          button.dataset.right = option === right ? 'yes' : 'no';
          // A used button cannot be pressed again, so the same wrong answer is counted once.
          button.disabled = true;
          hint.hidden = option === right;
          if (option === right) find('next').hidden = false;
          else wrong++;
          keep();
        };
        return button;
      }),
      hint,
    ];
  };
  const show = () => {
    find('ring').style.setProperty('--done', (page * 100) / pages);
    find('back').hidden = page === 0;
    // Must come before question() is called below, which hides the button again until the right
    // answer is found.
    find('next').hidden = false;
    find('next').textContent = page === pages - 1 ? text.finish : text.next;
    const card = course.cards[page];
    // The page after the last card has no entry in cards, and that is how the question gets its
    // turn.
    find('card').replaceChildren(...(card ? [element('p', card, 'card')] : question(course.question)));
    if (!scorm) find('card').append(element('p', text.alone, 'note'));
    keep();
  };
  find('back').textContent = text.back;
  find('back').onclick = () => (page--, show());
  find('next').onclick = () => (page === pages - 1 ? finish() : (page++, show()));
  addEventListener('pagehide', () => {
    if (!finished) keep();
  });
  // "incomplete" contains "complete", so it is taken out before the test. A status of completed or
  // passed is left alone when the course is opened again.
  if (!/complete|pass/.test(get('cmi.core.lesson_status').replace('incomplete', ''))) set('cmi.core.lesson_status', 'incomplete');
  show();
});
