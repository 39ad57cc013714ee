import { ScormAttempt, type ScormInitializeReply } from './attempt.ts';
import { forgetAttempt, forgetRecord, leftRecords, storeRecord, valuesOf } from './leftrecords.ts';
import { noteSent, resumeNewest, upToDate } from './places.ts';

const page = 'cmi.core.lesson_location';

/**
 * A course is opened and says its page. "sent" is an upload, "unheard" one whose answer is lost, "refused" are hundreds of
 * them, with other courses in between; "late" brings to the server what has waited.
 */
it.each([
  ['open, page 4', '4'],
  ['open, page 4, late', '4'],
  ['open, page 4, elsewhere 9', '9'],
  ['open, page 4, elsewhere 9, late', '9'],
  ['open, page 4, elsewhere 9, late, elsewhere 12, late', '12'],
  ['open, page 3, unheard, page 4, late', '4'],
  ['open, page 4, refused, late', '4'],
  ['open, page 4, refused, elsewhere 9, late', '9'],
  ['open, page 4, open, page 5, late', '5'],
  ['open, page 4, open, page 5, sent, open, late', '5'],
  ['open, page 4, sent, elsewhere 9, page 5, sent', '5'],
])('after "%s" the course opens at page %s', (events, expected) => {
  let server = '1';
  let id = 30;
  let attempt = new ScormAttempt();
  const record = () => attempt.record({ domainid: '41', userCode: 'nadia', courseID: '203' });
  const reply = () => ({ communicationid: id, lesson_location: server }) as ScormInitializeReply;
  const upload = (text = record(), sent = text) => {
    noteSent(localStorage, text);
    server = String(valuesOf(sent)[page]);
  };
  const happens: Record<string, (at: string) => void> = {
    open: () => {
      const left = leftRecords(localStorage).at(-1);
      id++;
      attempt = new ScormAttempt();
      attempt.begin('5101', 'Nadia', { ...reply(), lesson_status: 'incomplete' });
      resumeNewest(localStorage, attempt, reply(), left);
    },
    page: (at) => {
      attempt.set(page, at);
      storeRecord(localStorage, record());
    },
    unheard: () => upload(),
    refused: () => {
      for (let other = 1000; other < 1300; other++) {
        noteSent(localStorage, record());
        resumeNewest(localStorage, new ScormAttempt(), { ...reply(), communicationid: other });
      }
    },
    sent: () => {
      upload();
      forgetAttempt(localStorage, id);
    },
    elsewhere: (at) => (server = at),
    late: () => {
      for (const left of leftRecords(localStorage)) {
        upload(left, upToDate(localStorage, left, reply()));
        forgetRecord(localStorage, left);
      }
    },
  };
  for (const event of [...events.split(', '), 'open']) {
    const [name, at] = event.split(' ');
    happens[name](at);
  }
  expect(attempt.get(page)).toBe(expected);
});

it('takes up no result that the server has had already', () => {
  const reply = { communicationid: 31, lesson_location: '4', lesson_status: 'incomplete', raw: 60 };
  const begun = (change: object, left?: string) => {
    const attempt = new ScormAttempt();
    const now = { ...reply, ...change } as ScormInitializeReply;
    attempt.begin('5101', 'Nadia', now);
    resumeNewest(localStorage, attempt, now, left);
    return attempt;
  };
  const left = begun({}).record({ domainid: '41', userCode: 'nadia', courseID: '203' });
  expect(begun({ communicationid: 32, raw: 80 }, left).get('cmi.core.score.raw')).toBe('80');
});
