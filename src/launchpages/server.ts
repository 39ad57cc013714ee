import { bytesOfText } from '../wire/base64.ts';
import type { CourseLaunchData } from '../wire/launchdata.ts';
import { authorization, type LaunchPageAuthorization, textDigest } from '../wire/signature.ts';

/** What the browser sends for a page that is gone already. A larger record stays stored for the client. */
const farewellBytes = 60_000;
const patience = 60_000;

interface Call {
  /** Signed with; most calls of the SCORM page go without. */
  readonly password?: string;
  /** Event logs and game rows are sent without the digest and the headers that say where the learner is. */
  readonly isBare?: boolean;
}

/** The launch pages' own way to the application server, at the address that the launch names. */
export class LaunchServer {
  /** Calls go on when the page is closed. */
  outlivesPage = false;
  private readonly launch: CourseLaunchData;

  constructor(launch: CourseLaunchData) {
    this.launch = launch;
  }

  get(path: string): Promise<unknown> {
    return this.send('GET', path, undefined, { isBare: true });
  }

  /**
   * Rejects when the server refuses, does not answer, or a web page answers in its place, as in a hotel's network. The
   * `cause` of a refusal is its status.
   */
  post(path: string, body: string, call: Call = {}): Promise<unknown> {
    return this.send('POST', path, body, call);
  }

  private async send(
    method: string,
    path: string,
    body: string | undefined,
    { password = '', isBare = false }: Call,
  ): Promise<unknown> {
    const { API_BaseURL, userCode, domain_id, apiId, apiSecretKey } = this.launch;
    const address = API_BaseURL + path;
    const signed: LaunchPageAuthorization = authorization(
      { userCode, password, domainId: domain_id, apiId, apiSecretKey },
      {
        method,
        address,
        timestamp: String(Math.floor(Date.now() / 1000)),
        digest: body && !isBare ? textDigest(body) : '',
      },
    );
    const reply = await fetch(address, {
      method,
      body,
      headers: {
        authorization: `amx ${signed}`,
        'content-type': 'application/json; charset=utf-8',
        ...(isBare ? {} : this.whereabouts()),
      },
      keepalive: this.outlivesPage && !!body && bytesOfText(body).length < farewellBytes,
      signal: AbortSignal.timeout(patience),
    });
    if (!reply.ok) throw new Error(`${path}: ${reply.status}`, { cause: reply.status });
    const text = await reply.text();
    if (text.trimStart().startsWith('<')) throw new Error(`${path}: a page in place of an answer`);
    return valueOf(text);
  }

  private whereabouts() {
    const { couponcode, learningPathId, deviceDetails } = this.launch;
    return { couponcode, LPID: learningPathId, userdevice: deviceDetails };
  }
}

/** Some calls are answered in plain words, or not at all. */
function valueOf(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}
