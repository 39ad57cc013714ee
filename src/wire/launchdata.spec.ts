import { getQueryStrings, launchQuery, readLaunchQuery, type CourseLaunchValues } from './launchdata.ts';

const passPhrase = 'k@pelMu@r$1963';
const values: CourseLaunchValues = {
  userId: 5101,
  student_name: 'Zoë & Co',
  course_id: '203',
  userCode: 'nadia.ferreira',
  apiSecretKey: 'secret',
  apiId: 'harbour',
  API_BaseURL: 'https://learn.example/api',
  pass: 'a||b',
  url: 'https://learn.example/courses/203/index.html?a=1',
  coursetype: 'SCORM Course',
  domain_id: 12,
  mobileApp: 'web',
  SessionTimeSendByCourse: 'Yes',
  p_TotalAccessTime: '00:10:00',
  learningPathId: null,
  couponcode: null,
};
const read = { ...values, userId: '5101', domain_id: '12', couponcode: '', oldStatus: '', deviceDetails: '' };

it('reads what another client wrote', () => {
  // openssl enc -aes-256-cbc -md md5 -a -A, then base64
  const token =
    'VTJGc2RHVmtYMThUVGhqOGFRUmNKMWZJakQyNkNUSFhYYmVQaWxCTjhCMGhZeE9HaHRvM0VGaFBDL3h3b2N6L2p1U0tJaVZNck9FYUsra1F4TnMvUnlzNVFEWnNPVjNDRTIweVprMGtodjRCVU1hMVQwTkE4a0hPbGZ6TUhpS09xSUhXRG9DcisyWUNTblAwQUdiQ1ByM0Q4eEhRTllNWWY4UEdndzBCaDB5aThXRlZFeFAvK05ZR20wdjhweFhoaWIwTVBtL3BOZFpVQjBMQXhOakZNemx4YlNySkRKT0J1a21oelhSMmMvcHZUUzRvTzNUcnJTZ3FXZkVXS3ZUTzdKNE55Vm9rZGpoVkZ0bUZVVDFuLzFvTmIxY1RzZXJHQjlZQkQ4WSs5VVJCenkxN085VmhTdGNUUXFEa3NIR20=';
  expect(readLaunchQuery(`?t=1&data=${token}`, passPhrase, '7')).toEqual({ ...read, learningPathId: '7' });
});

it.each([
  [null, null, ''],
  [undefined, '4,7', '4,7'],
  [7, '4', '7'],
  ['12:30', '4', ''],
])('takes the learning path %j, or the stored %j, for "%s"', (learningPathId, stored, expected) => {
  const query = launchQuery(
    { ...values, learningPathId, oldStatus: 'Completed', deviceDetails: 'x' },
    passPhrase,
  );
  expect(query).toMatch(/^t=\d{13}&data=[A-Za-z\d]+=*$/);
  expect(readLaunchQuery(`?${query}`, passPhrase, stored)).toEqual({
    ...read,
    learningPathId: expected,
    oldStatus: 'Completed',
    deviceDetails: 'x',
  });
});

it('finds no launch in a damaged or foreign query', () => {
  const foreign = launchQuery(values, 'another');
  for (const query of ['', '?', '?data', '?data=%zz', '?data=Zm9v', `?${foreign}`])
    expect(readLaunchQuery(query, passPhrase, null)).toBeUndefined();
});

it('ends a value at its second "=" and reads "+" as a blank', () => {
  expect(getQueryStrings('?a=b+c%2B=d&e&_url=%D9%85&f=')).toEqual({ a: 'b c+', _url: 'م', f: '' });
});
