import { inject, Service } from '@angular/core';
import { environment } from '../../../environments/environment';
import { escapedMarkup } from '../../../wire/escapes';
import { AppBase } from '../../appbase';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { kept } from '../../appsessionobjects/kept';
import type { Id } from '../courses/course';
import { AssessmentSharedDataService } from './assessmentshareddata';

type Entries = readonly { readonly key: string; readonly value: unknown }[];

/** What a mail tells of the attempt. */
export interface AttemptFacts {
  readonly domainID: string;
  readonly userCode: string;
  readonly name?: string;
  readonly type: string;
  readonly score: number;
  readonly totalMarks: number;
  readonly duration: string;
}

const URGENT = [
  'Error_Assessment_Quiz_Attempt_Failed',
  'Error_Assessment_Quiz_Get_Questions_Failed',
  'Error_Assessment_Quiz_Submit_Failed',
] as const;
export type QuizFault = (typeof URGENT)[number] | 'Error_Assessment_Quiz_Attempt_Track_Failed';

/** Every other fault is told together with so many more. */
const MANY = 7;

/** More would take the room of what learners have to keep. */
const MOST_CHARACTERS = 500_000;

/** Notes what a quiz asks of the server, and mails that to the support team when the server keeps failing. */
@Service({ autoProvided: false })
export class QuizLog {
  private readonly base = inject(AppBase);
  private readonly _assessmentSharedDataService = inject(AssessmentSharedDataService);
  private errorCount = 0;

  /** The one that is played. */
  assessmentID: Id = '';

  saveLog(key: string, value: unknown): void {
    this.write([...(this.read()?.[this.assessmentID] ?? []), { key, value }]);
  }

  /** The server answers again. */
  forgetErrors(): void {
    this.errorCount = 0;
  }

  sendEmail(code: QuizFault, facts: AttemptFacts, error?: unknown): void {
    this.errorCount++;
    if (this.errorCount < MANY && !URGENT.some((urgent) => urgent === code)) return;
    const log = this.read();
    if (log && !log[this.assessmentID]) return;
    this.errorCount = 0;
    if (!log) return;
    const domainUrl = this.base.session(enAppSession.domainUrl);
    this._assessmentSharedDataService
      .sendException({
        domainID: Number(facts.domainID),
        subject: 'Assessment Exception',
        messageDescription: this.message(code, facts, domainUrl, log[this.assessmentID], error),
        domainAbbrevation: `${domainUrl} | ${code}`,
        moduleName: 'ASSESSMENT',
        logType: 'ASSESSMENTDATA',
        errorSeverity: 'CRITICAL',
      })
      .subscribe({ next: () => this.write([]), error: () => this.forgetErrors() });
  }

  private message(
    code: QuizFault,
    facts: AttemptFacts,
    domainUrl: string,
    entries: Entries,
    error: unknown,
  ): string {
    const { _commonService } = this.base;
    const isMobile = _commonService.isMobile();
    const lines = [
      `Version = ${environment.version}`,
      `isMobile = ${isMobile}`,
      isMobile && `Mobile App Version = ${_commonService.getVersion()}`,
      `Domain Url = ${domainUrl}`,
      `DomainId = ${facts.domainID}`,
      `UserCode = ${facts.userCode}`,
      `Assessment ID = ${this.assessmentID}`,
      facts.name !== undefined && `Assessment Name = ${facts.name}`,
      `Assessment type = ${facts.type}`,
      `Score = ${facts.score}`,
      `total Marks = ${facts.totalMarks}`,
      `Total Attempt duration = ${facts.duration}\n`,
      `Error Code = ${code}`,
      error !== undefined && `API Error = ${JSON.stringify(error)}\n`,
    ];
    const text = lines.flatMap((line) => (line ? `${escapedMarkup(line).replace('\n', '<br>')}<br>` : []));
    return (
      'Hello Team,<br><br>Following API data were not submitted properly due to server problem.<br><br>' +
      `${text.join('')}<u>Data not saved:</u><br><b>${escapedMarkup(JSON.stringify(entries))}</b><br><br>` +
      `Please coordinate with tech team to solve this.<br>Log submitted at: ${new Date().toUTCString()}`
    );
  }

  private read(): Readonly<Record<Id, Entries>> | undefined {
    try {
      return (JSON.parse(kept.get('assess_log_Data') ?? '') ?? undefined) as Record<Id, Entries> | undefined;
    } catch {
      return undefined;
    }
  }

  /** When room gets scarce, the logs of other assessments go first, then the oldest entries. */
  private write(entries: Entries): void {
    let text = JSON.stringify({ ...this.read(), [this.assessmentID]: entries });
    for (let rest = entries; text.length > MOST_CHARACTERS && rest.length; rest = rest.slice(1))
      text = JSON.stringify({ [this.assessmentID]: rest });
    kept.set('assess_log_Data', text.length > MOST_CHARACTERS ? '' : text);
  }
}
