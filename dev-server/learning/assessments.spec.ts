import { beforeEach, expect, it } from 'vitest';
import { settings } from '../../src/environments/settings.ts';
import { assessmentKey, decryptField, encryptField } from '../../src/wire/ciphers.ts';
import { TestClient } from '../client.fixture.ts';
import { buildServer, newShared } from '../server.ts';
import type { Tenant } from '../world.ts';

const key = assessmentKey(settings.fieldKeyPart);
let client: TestClient;

beforeEach(async () => {
  const shared = newShared();
  client = new TestClient(await buildServer(shared));
  await client.signIn(shared.world.tenants[0] as Tenant, 'amara.osei', 'north-pier-08');
});

type Option = {
  id: number;
  name: string;
  isAnswer?: boolean;
  answerList?: (string | number)[];
  otherValue?: unknown;
};
type Question = { id: number; questionTypeId: number; options: Option[] };

const open = async (id: number): Promise<{ questions: Question[] }> => {
  const where = `domainId=41&AssestmentID=${id}`;
  expect((await client.call('POST', `v1/assessment/Attempts?${where}`, {})).data.message).toBe('Success');
  const { data } = await client.call('GET', `v1/assessment/AssessmentQuestionOption?${where}`);
  return JSON.parse(decryptField(data, key) ?? '');
};
const save = (id: number, quiz: unknown) =>
  client.call('POST', 'v1/assessment/UserActivity', {
    domainId: 41,
    assessmentId: id,
    activityjson: encryptField(JSON.stringify({ quiz }), key),
  });
const handIn = (id: number, questions: readonly Question[]) =>
  client.call('POST', 'v1/assessment/Status', {
    assessmentId: id,
    answers: questions.map(({ id, options }) => ({
      questionId: id,
      selectedOptionID: options
        .filter(({ isAnswer }) => isAnswer)
        .map(({ id }) => id)
        .join(),
      option: [],
    })),
  });
const row = async (id: number) => (await client.call('GET', `v1/assessment/${id}/?domainID=41`)).data[0];
const resumes = async (id: number) => {
  const query = `DomianID=41&LIObjectID=${id}&LIObjectType=ASSESSMENT&ObjectParameterName=null`;
  const { data } = await client.call('GET', `v2/Shared/ObjectLastActionDetails?${query}`);
  return data[0].ObjectExtraDetails;
};

it.each([
  ['chosen', 912, 'Passed', 100],
  ['typed', 913, 'Passed', 100],
  ['matched', 916, 'Passed', 100],
  ['marked by a person', 917, 'Under evaluation', 0],
  ['declared later', 919, 'Not Declared', 0],
  ['never told', 920, 'Not Declared', 0],
])(
  'marks answers that are %s, also when the typed ones arrive last',
  async (_kind, id, status, percentage) => {
    const quiz = await open(id);
    await handIn(id, quiz.questions);
    for (const { questionTypeId, options } of quiz.questions)
      for (const option of options)
        if (questionTypeId === 3) option.otherValue = option.answerList?.[0];
        else if (questionTypeId === 4 && option.answerList)
          option.otherValue = option.answerList.map((selectedId) => ({ selectedId: String(selectedId) }));
    await save(id, quiz);
    expect(await row(id)).toMatchObject({ status, percentage });
    expect(await resumes(id)).toBe('-');
  },
);

it('offers a saved attempt again, counts a repeated submission once and locks after the last attempt', async () => {
  const { questions } = await open(913);
  await save(913, { questions });
  expect(await resumes(913)).toBe('Resume Available');
  await handIn(913, questions);
  await handIn(913, questions);
  await open(913);
  await handIn(913, questions);
  const { data } = await client.call(
    'GET',
    'v1/assessment/GetAssessmentAttemptHistory?domainId=41&AssestmentID=913',
  );
  expect(data).toHaveLength(2);
  expect(await row(913)).toMatchObject({ status: 'Failed', availability: 'Locked' });
});
