import { ScormAttempt, type ScormInitializeReply } from './attempt.ts';
import { sessionTime } from './sessiontime.ts';
import { sparingly } from './flood.ts';

const owner = { domainid: '12', userCode: 'nadia', courseID: '203' };
const reply: ScormInitializeReply = {
  communicationid: 70_001,
  userCourseDetailsID: 9,
  suspend_data: 'page=3',
  raw: 40,
  lesson_status: 'incomplete',
  lesson_location: '3',
  credit: 'credit',
  assessmentAttempts: '1',
  templateFileUrl: null,
};
const status = 'cmi.core.lesson_status';
const score = 'cmi.core.score.raw';
const begun = (change: Partial<ScormInitializeReply> = {}) => {
  const attempt = new ScormAttempt();
  attempt.begin('5101', 'Nadia', { ...reply, ...change });
  return attempt;
};

it('writes the record that the server reads', () => {
  const attempt = begun();
  attempt.set(status, 'failed');
  attempt.set(score, '55');
  attempt.set('cmi.comments', '</script>"');
  expect(attempt.record(owner)).toBe(
    '{"domainid":"12","userCode":"nadia","courseID":"203","communicationid":70001,"userCourseDetailsID":9,' +
      '"score":40,"assessmentAttempts":2,"oldCourseStatus":"incomplete","obj":{"cmi.suspend_data":"page=3",' +
      '"cmi.core.student_id":"5101","cmi.core.student_name":"Nadia","cmi.core.score.raw":"55",' +
      '"cmi.core.lesson_status":"failed","cmi.core.lesson_mode":"","cmi.core.credit":"credit",' +
      '"cmi.core.lesson_location":"3","cmi.comments":"</script>\\""},"interactionid":""}',
  );
});

it.each([
  ['incomplete', ['incomplete', 'failed', 'failed'], ['kept', 'urgent', 'urgent'], 'failed'],
  ['incomplete', ['completed', 'incomplete', 'passed'], ['urgent', 'refused', 'refused'], 'completed'],
  ['incomplete', ['complete ', 'Passed', 'failed'], ['urgent', 'urgent', 'refused'], 'Passed'],
  ['Completed', ['incomplete', 'completed'], ['refused', 'refused'], 'Completed'],
])('from %s takes the statuses %j as %j', (lesson_status, set, taken, last) => {
  const attempt = begun({ lesson_status });
  expect(set.map((value) => attempt.set(status, value))).toEqual(taken);
  expect(attempt.get(status)).toBe(last);
});

it('tells the server at once that the course has begun, and later places in their time', () => {
  const attempt = begun({ lesson_location: null });
  expect(['1', '2'].map((page) => attempt.set('cmi.core.lesson_location', page))).toEqual(['urgent', 'kept']);
});

it('counts a new score once, and confirms only what was sent', () => {
  const attempt = begun();
  expect(['40', '80', '80', '40'].map((value) => attempt.set(score, value))).toEqual([
    'kept',
    'urgent',
    'kept',
    'kept',
  ]);
  expect(attempt.assessmentAttempts).toBe(2);

  const { pendingStatus, pendingScore } = attempt;
  attempt.set(status, 'completed');
  attempt.confirm({ pendingStatus, pendingScore });
  expect([attempt.confirmedScore, attempt.confirmedStatus, attempt.pendingStatus]).toEqual([
    '80',
    'incomplete',
    'completed',
  ]);
  expect(attempt.set(score, '0')).toBe('kept');
});

it('stays completed when the answer to an older upload comes last', () => {
  const attempt = begun({ lesson_status: 'not attempted' });
  const uploads = ['incomplete', 'completed'].map((value) => {
    attempt.set(status, value);
    const { pendingStatus, pendingScore } = attempt;
    return { pendingStatus, pendingScore };
  });
  for (const upload of uploads.reverse()) attempt.confirm(upload);
  expect([attempt.set(status, 'incomplete'), attempt.get(status)]).toEqual(['refused', 'completed']);
});

it.each([
  ['incomplete', 'passed', 'passed', '7', 3],
  ['completed', 'incomplete', 'completed', '3', 1],
])(
  'knows that the server is at "%s", was left at "%s", and goes on',
  (server, left, lesson, place, tries) => {
    const before = begun({ assessmentAttempts: 2 });
    for (const [name, value] of Object.entries({
      [status]: left,
      [score]: '80',
      'cmi.core.lesson_location': '7',
    }))
      before.set(name, value);
    const attempt = begun({ communicationid: 70_002, lesson_status: server });
    attempt.resume(before.record(owner));
    expect([attempt.get(status), attempt.get('cmi.core.lesson_location')]).toEqual([lesson, place]);
    expect([attempt.assessmentAttempts, attempt.confirmedStatus]).toEqual([tries, server]);
    expect(attempt.set(status, 'failed')).toBe('refused');
  },
);

it('counts the reads of the interactions, whatever was written there', () => {
  const attempt = begun();
  attempt.set('cmi.interactions._count', '9');
  expect([1, 2, 3].map(() => attempt.get('cmi.interactions._count'))).toEqual(['1', '2', '3']);
  expect([attempt.get('cmi.unknown'), attempt.get(score)]).toEqual(['', '40']);
});

it.each([
  ['0000:05:30.25', '00:05:30', true],
  ['25:10:00', '23:10:00', true],
  ['100:00:00', '00:00:00', true],
  ['1:2:3', '01:02:03', true],
  ['00:75:00', '00:59:00', true],
  ['a:b:c', '00:00:00', true],
  ['00:5:00', '00:05:00', true],
  ['::', '0:0:0', false],
  ['PT1M5S', 'PT1M5S', false],
])('reads the session time %s as %s', (text, value, isValid) => {
  expect(sessionTime(text)).toEqual({ value, isShort: !text.includes(':'), isValid });
});

it('saves a flood of values once more at its end, and a few at once', async () => {
  let value = 0;
  const saved: number[] = [];
  const save = sparingly(() => saved.push(value));
  for (value = 1; value <= 3; value++) save();
  expect(saved).toEqual([1, 2, 3]);
  await Promise.resolve();
  for (value = 1; value < 2000; value++) save();
  expect(saved.length).toBeLessThan(100);
  await Promise.resolve();
  expect(saved.at(-1)).toBe(2000);
});
