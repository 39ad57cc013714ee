import { beforeEach, describe, expect, it } from 'vitest';
import { settings } from '../src/environments/settings.ts';
import { encryptField, fieldKey } from '../src/wire/ciphers.ts';
import { momentText, utcMoment } from '../src/wire/times.ts';
import { TestClient } from './client.fixture.ts';
import { setBack } from './learning/courses.ts';
import { buildServer, newShared, type Shared } from './server.ts';
import { progressOf, type Tenant } from './world.ts';

let shared: Shared;
let client: TestClient;
const tenant = (name = 'Harbour Academy') => shared.world.tenants.find((one) => one.name === name) as Tenant;

beforeEach(async () => {
  shared = newShared();
  client = new TestClient(await buildServer(shared));
});

describe('from a host name to a signed-in learner', () => {
  it.each(['harbour.example', 'www.quillmore.example', 'localhost:4200/', 'quillmore.localhost:4200'])(
    'finds the organisation of %s and its settings',
    async (host) => {
      const { data: id } = await client.call('GET', `v1/DomainSettings/${btoa(host)}`);
      const { data } = await client.call('GET', `v1/DomainSettings/SwitchOptions?DomainID=${id}`);
      const title = JSON.parse(data[0].TextBoxOptions).find(
        (one: { SwitchKey: string }) => one.SwitchKey === 'txtProjectTitle',
      );
      expect(title.SwitchValue).toBe(host.includes('quillmore') ? 'Quillmore' : 'Harbour Academy');
    },
  );

  it.each([
    ['Harbour Academy', 'nadia.ferreira', 'quay-side-26', 'User Login Successful.'],
    ['Harbour Academy', 'NADIA.ferreira@harbour.example', 'quay-side-26', 'User Login Successful.'],
    ['Harbour Academy', 'nadia.ferreira', 'quay-side-27', 'Invalid user name or password.'],
    ['Harbour Academy', 'oskar.lind', 'wrong', 'Invalid user name or password.'],
    [
      'Harbour Academy',
      'oskar.lind',
      'slack-tide-33',
      'You are Locked at Login. Contact Your Reporting Authority.',
    ],
    ['Harbour Academy', 'mei.tanaka', 'old-anchor-17', 'PasswordExpired'],
    ['Quillmore', 'nadia.ferreira', 'quay-side-26', 'Invalid user name or password.'],
    ['Quillmore', 'edith.marlow', 'blue-pencil-7', 'User Login Successful.'],
  ])('at %s, %s with %s: %s', async (name, userCode, password, message) => {
    expect((await client.signIn(tenant(name), userCode, password)).Message).toBe(message);
  });
});

it('lets a one-time password choose one password, and none that was a second factor', async () => {
  await client.signIn(tenant(), '', '');
  const key = fieldKey(String(tenant().settings['txtAPPKEY']), settings.fieldKeyPart);
  const confirm = async (Flag: string) => {
    const request = { UserEmail: 'nadia.ferreira', Flag };
    await client.call('POST', 'v1/User/RequestOTP', request);
    const PlainOTP = shared.world.mails[0]?.subject.slice(0, 6) ?? '';
    await client.call('POST', 'v1/User/checkrequestedotp', { ...request, PlainOTP, OTP: btoa(PlainOTP) });
  };
  const choose = async (password: string) => {
    const [UserCode, OldPassword] = ['nadia.ferreira', password].map((text) => encryptField(text, key));
    const request = { UserCode, userEmail: UserCode, OldPassword, NewPassword: OldPassword };
    return (await client.call('POST', 'v1/User/PasswordManagement', request)).data.message;
  };
  await confirm('TWOFACTOR');
  expect(await choose('brave-gull-31')).toBe('NoSuchUser');
  await confirm('ForgotPassword');
  expect(await choose('brave-gull-31')).toBe('Password Changed Successfully.');
  expect(await choose('brave-gull-32')).toBe('NoSuchUser');
});

describe('a signature', () => {
  const details = () => `v1/courses/Details?DomainID=${tenant().id}&CourseID=301`;
  const record = { LogType: 'SIGNIN', Message: 'ünsent “quotes”' };

  beforeEach(async () => {
    await client.signIn(tenant(), 'nadia.ferreira', 'quay-side-26');
  });

  it('is accepted once', async () => {
    const nonce = '0a1b2c3d-0a1b-2c3d-4e5f-0a1b2c3d4e5f';
    expect((await client.call('POST', 'Admin/Logging', record, { nonce })).status).toBe(200);
    expect((await client.call('POST', 'Admin/Logging', record, { nonce })).data.Message).toMatch(/nonce/);
  });

  it.each([
    ['another address', {}, { address: 'http://harbour.example/api/v1/courses/Details' }, /does not fit GET/],
    ['an old password', { password: 'quay-side-25' }, {}, /does not fit/],
    ['no password', { password: '' }, {}, /lacks the password/],
    ['no nonce, as launch pages do elsewhere', {}, { nonce: undefined }, /nonce/],
    ['a time of the day before yesterday', {}, { timestamp: '1732000000' }, /more than a day ago/],
    ['an unknown learner', { userCode: 'nobody' }, {}, /no user code/],
    ['a time in milliseconds', {}, { timestamp: '1798761600000' }, /whole seconds/],
  ])('with %s is refused with its reason', async (_fault, signer, change, reason) => {
    client.signer = { ...client.signer, ...signer };
    const { status, data } = await client.call('GET', details(), undefined, change);
    expect([status, data.Message]).toEqual([401, expect.stringMatching(reason)]);
  });

  it('covers the body and one organisation only', async () => {
    expect((await client.call('POST', 'Admin/Logging', record, { digest: '' })).data.Message).toMatch(
      /digest/,
    );
    const foreign = `v1/courses/Assigned?DomainID=${tenant('Quillmore').id}`;
    expect((await client.call('GET', foreign)).status).toBe(403);
  });
});

describe('a SCORM course', () => {
  const course = 203;
  const attempt = { UserID: 5101, CourseID: course, ScormItemID: course };
  const status = async () => {
    const { data } = await client.call(
      'GET',
      `v1/courses/Details?DomainID=${tenant().id}&CourseID=${course}`,
    );
    const { courseStatus, Score, Total_AccessTime } = data.courses[0];
    return [courseStatus, Score, Total_AccessTime];
  };
  const open = async () =>
    (
      await client.call('POST', 'v1/Scorm/InitializeUser', {
        studentId: 5101,
        domainID: tenant().id,
        courseId: course,
      })
    ).data[0];
  const report = (communicationid: number, values: Record<string, string>) =>
    client.call('POST', 'v1/Scorm/UserKeyValues', {
      domainid: String(tenant().id),
      userCode: 'nadia.ferreira',
      courseID: String(course),
      communicationid,
      assessmentAttempts: 1,
      obj: values,
    });

  it('resumes, counts a repeated report once and stays completed', async () => {
    await client.signIn(tenant(), 'nadia.ferreira', 'quay-side-26');
    const first = await open();
    const half = {
      'cmi.suspend_data': 'half',
      'cmi.core.lesson_status': 'incomplete',
      'cmi.core.session_time': '00:05:00',
    };
    await report(first.communicationid, half);
    const second = await open();
    expect(second).toMatchObject({ suspend_data: 'half', lesson_status: 'In Progress' });

    const all = {
      'cmi.suspend_data': 'all',
      'cmi.core.lesson_status': 'passed',
      'cmi.core.score.raw': '90',
      'cmi.core.session_time': '00:10:00',
    };
    await report(second.communicationid, all);
    await report(second.communicationid, all);
    await report(first.communicationid, half); // was kept on a phone without network
    expect(await status()).toEqual(['Completed', '90', '00:27:00']);
    const record = { ...attempt, LessonStatus: 'incomplete', CourseDetails: [] };
    const hour = 3_600_000;
    for (const [age, fast, SuspendData, kept] of [
      [hour, 0, 'an old place', 'all'],
      [hour, 2 * hour, 'an old place', 'all'],
      [-60_000, -2 * hour, 'a new place', 'a new place'], // told by the minute
    ] as const) {
      const clock = Date.now() + fast;
      const Communication = [{ ...record, LastAccessed_Date: utcMoment(new Date(clock - age)), SuspendData }];
      const timestamp = String(Math.floor(clock / 1000));
      await client.call('POST', 'v1/Synchronization/ScormCourse', { Communication }, { timestamp });
      expect((await open()).suspend_data).toBe(kept);
    }
    // Their windows were left open.
    await report(second.communicationid, { ...all, 'cmi.core.session_time': '00:12:00' });
    await report(first.communicationid, { ...half, 'cmi.suspend_data': 'unsaid so far' });
    expect((await open()).suspend_data).toBe('a new place');
    await report(first.communicationid, { ...half, 'cmi.suspend_data': 'she goes on in it' });
    expect((await open()).suspend_data).toBe('she goes on in it');
    // In a second one she only looks. The client brings its record late, with the newest place; then it is closed.
    const looked = await open();
    for (const [window, place] of [
      [first, 'further on'],
      [looked, 'further on'],
      [looked, 'she goes on in it'],
    ])
      await report(window.communicationid, { ...half, 'cmi.suspend_data': place });
    expect((await open()).suspend_data).toBe('further on');
  });

  it('that was set back is completed by what she does from then on, not by what a phone has kept', async () => {
    await client.signIn(tenant(), 'nadia.ferreira', 'quay-side-26');
    setBack(progressOf(shared.world, 5101, course));
    const before = momentText(new Date(Date.now() - 86_400_000));
    for (const [RawScore, CourseCompletion_Date, expected] of [
      ['90', before, ['NOTSTARTED', '-']],
      ['80', utcMoment(), ['Completed', '80']],
    ] as const) {
      const done = { Course_Status: 'Completed', RawScore, CourseCompletion_Date, CourseHistory: [] };
      const record = { ...attempt, LessonStatus: 'completed', CourseDetails: [done] };
      await client.call('POST', 'v1/Synchronization/ScormCourse', { Communication: [record] });
      expect((await status()).slice(0, 2)).toEqual(expected);
    }
  });
});
