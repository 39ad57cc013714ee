/* Writes every value of SCORM 1.2 that a course may write, and reads each one back. */
const written = {
  'cmi.core.lesson_location': 'page-7/section 2',
  'cmi.core.score.raw': '87',
  'cmi.core.score.min': '0',
  'cmi.core.score.max': '100',
  'cmi.core.exit': 'suspend',
  'cmi.suspend_data': JSON.stringify({ visits: 1, notes: 'quotes " \' and <b>signs</b> & ümlauts, مرحبا, 你好 ' + 'x'.repeat(3000) }),
  'cmi.comments': 'The third picture is small on my phone.',
  'cmi.objectives.0.id': 'player',
  'cmi.objectives.0.score.raw': '87',
  'cmi.objectives.0.score.min': '0',
  'cmi.objectives.0.score.max': '100',
  'cmi.objectives.0.status': 'completed',
  'cmi.student_preference.audio': '50',
  'cmi.student_preference.language': 'English',
  'cmi.student_preference.speed': '0',
  'cmi.student_preference.text': '1',
  'cmi.interactions.0.id': 'question-1',
  'cmi.interactions.0.objectives.0.id': 'player',
  'cmi.interactions.0.time': '09:30:00',
  'cmi.interactions.0.type': 'choice',
  'cmi.interactions.0.correct_responses.0.pattern': 'b',
  'cmi.interactions.0.weighting': '1',
  'cmi.interactions.0.student_response': 'b',
  'cmi.interactions.0.result': 'correct',
  'cmi.interactions.0.latency': '00:00:04',
};
/**
 * The platform supplies these, so they are only read, and any answer that is not empty counts as
 * kept.
 */
const given = ['cmi.core.student_id', 'cmi.core.student_name', 'cmi.core.credit'];

// scorm, get, set and sessionTime come from scorm.js, which must have run before this script.
if (!scorm) {
  result.textContent = 'No course player found';
  advice.textContent = 'Open this course from the learning platform.';
} else {
  const started = scorm.LMSInitialize('') === 'true';
  // Read before the loop below overwrites it. Read later, it would hold this visit's own text and
  // say nothing about the last one.
  const before = get('cmi.suspend_data');
  // A failed start counts as one loss although it gets no row.
  let lost = started ? 0 : 1;
  const row = (name, expected, answer, kept) => {
    if (!kept) lost++;
    const line = rows.insertRow();
    line.dataset.kept = kept ? 'yes' : 'no';
    // Only the display is shortened, to 90 characters and the full length. The callers have
    // already compared the whole values.
    for (const text of [name, expected, answer]) line.insertCell().textContent = text.length > 90 ? `${text.slice(0, 90)}… (${text.length})` : text;
  };
  for (const name of given) row(name, '(given)', get(name), get(name) !== '');
  for (const [name, value] of Object.entries(written)) {
    const accepted = String(set(name, value)) === 'true';
    // Kept means accepted and read back character for character: "87.0" for "87" would count as
    // lost.
    row(name, value, get(name), accepted && get(name) === value);
  }
  // SCORM 1.2 lets a course write the session time but not read it, so it has no row in the table.
  set('cmi.core.session_time', sessionTime());
  set('cmi.core.lesson_status', 'completed');
  scorm.LMSCommit('');
  result.textContent = lost ? `${lost} values were lost` : 'Your course player works';
  advice.textContent = lost
    ? 'Please send a picture of this page to the training desk.'
    : before
      ? 'It also remembers your last visit. You can close this window.'
      : 'You can close this window. Open the course again to see whether it remembers you.';
  addEventListener('pagehide', () => {
    // Counted from the opening of the page again, so this longer time replaces the one sent above.
    // It has to go out before LMSFinish ends the session.
    set('cmi.core.session_time', sessionTime());
    scorm.LMSFinish('');
  });
}
