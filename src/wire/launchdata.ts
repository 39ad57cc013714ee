import { decryptToken, encryptToken } from './ciphers.ts';
import { percentDecoded } from './escapes.ts';

/** The order is the agreement: the client writes the values one behind the other, the launch pages count. */
const fields = [
  'userId',
  'student_name',
  'course_id',
  'userCode',
  'apiSecretKey',
  'apiId',
  'API_BaseURL',
  'pass',
  'url',
  'coursetype',
  'domain_id',
  /** "mobileapp" on a phone, "web" otherwise. */
  'mobileApp',
  'SessionTimeSendByCourse',
  /** Where a film goes on, as HH:MM:SS. */
  'p_TotalAccessTime',
  'learningPathId',
  'couponcode',
  /** The course's status before the launch. This and the next one may be missing. */
  'oldStatus',
  'deviceDetails',
] as const;
type Field = (typeof fields)[number];
type Value = string | number | null | undefined;

export type CourseLaunchValues = Readonly<
  Record<Exclude<Field, 'oldStatus' | 'deviceDetails'>, Value> & {
    oldStatus?: Value;
    deviceDetails?: Value;
  }
>;
/** What a launch page reads; a value that was not there is the empty text. */
export type CourseLaunchData = Readonly<Record<Field, string>>;

/** The query that tells a launch page who launches what: "t=…&data=…". */
export function launchQuery(values: CourseLaunchValues, passPhrase: string): string {
  const text = fields
    .filter((field) => field in values)
    .map((field) => `${encodeURIComponent(String(values[field]))}||`)
    .join('');
  return `t=${Date.now()}&data=${encryptToken(text, passPhrase)}`;
}

/**
 * Undefined when the query holds no launch data that can be opened. `learningPathId` is what the browser keeps
 * under that name, for a launch that does not say it.
 */
export function readLaunchQuery(
  query: string,
  passPhrase: string,
  learningPathId: string | null,
): CourseLaunchData | undefined {
  const text = decryptToken(getQueryStrings(query)['data'] ?? '', passPhrase);
  if (!text?.includes('||')) return undefined;
  const values = text.split('||').map((value) => percentDecoded(value));
  const data = Object.fromEntries(fields.map((field, at) => [field, present(values[at])])) as Record<
    Field,
    string
  >;
  data.learningPathId ||= present(learningPathId);
  if (data.learningPathId.includes(':')) data.learningPathId = '';
  return data;
}

/** A value ends at its second "=", so a token arrives without the "=" at its end. It can be opened without them. */
export function getQueryStrings(query: string): Readonly<Record<string, string>> {
  const pairs = query
    .slice(query.indexOf('?') + 1)
    .split('&')
    .map((pair) => pair.split('='))
    .filter((parts) => parts.length > 1)
    .map((parts) => parts.slice(0, 2).map((part) => percentDecoded(part.replaceAll('+', ' '))));
  return Object.fromEntries(pairs) as Record<string, string>;
}

function present(value: string | null | undefined): string {
  return value && value !== 'null' && value !== 'undefined' ? value : '';
}
