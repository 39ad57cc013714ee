import type { ScormAttempt } from '../scorm/attempt.ts';
import type { CourseLaunchData } from '../wire/launchdata.ts';
import type { LaunchServer } from './server.ts';

/** Tells the server when a course reports what nobody can read. Nothing is sent before an attempt is open. */
export class Reports {
  private readonly launch: CourseLaunchData;
  private readonly attempt: ScormAttempt;
  private readonly server: LaunchServer;
  private readonly courseName: string;

  constructor(launch: CourseLaunchData, attempt: ScormAttempt, server: LaunchServer, courseName: string) {
    this.launch = launch;
    this.attempt = attempt;
    this.server = server;
    this.courseName = courseName;
  }

  sendLog(text: string): void {
    const { domain_id, userCode, student_name, course_id } = this.launch;
    const { communicationid } = this.attempt;
    const message = `Error saving SCORM ${text} for user ${userCode} & courseid ${course_id} & cmiId ${communicationid}`;
    this.send(
      '/Admin/Logging',
      {
        LogType: 'SCORM',
        SectionType: 'Vorode',
        SelectedLanguage: 'En',
        CurrentDomainID: domain_id,
        // Without the query: it holds the learner's password, sealed with a phrase that every client knows.
        CurrentDomainURL: location.origin + location.pathname,
        CurrentBrowser: navigator.userAgent,
        MachineUser: 'SCORM Engine',
        UserCode: userCode,
        UserName: student_name,
        UserType: 'user',
        Action: 'Error',
        Message: message,
        AlertMessage: message,
        ClientIPAddress: 'NA',
        ActionStatus: 'Failed',
      },
      true,
    );
  }

  sendLogAsEmail(courseValue: string, convertedValue: string): void {
    const { mobileApp, domain_id, userId, userCode, course_id } = this.launch;
    this.send(
      '/Admin/Logging/sendException',
      {
        domainID: Number(domain_id),
        subject: 'LMSSetValue Key Value data prb',
        messageDescription: [
          'Hello Team,<br><br>LMSSetvalue Key Value problem:<br><br>',
          `Course keyvalue = ${escapeHtml(courseValue)}<br>`,
          `Converted value = ${escapeHtml(convertedValue)}<br><br>`,
          `Platform = ${mobileApp}<br>`,
          `DomainId = ${domain_id}<br>`,
          `UserId   = ${userId}<br>`,
          `UserCode = ${userCode}<br>`,
          `CourseId = ${course_id}<br>`,
          `Communicationid = ${this.attempt.communicationid}<br>`,
          `Course = ${escapeHtml(this.courseName)}<br>`,
          `Log submitted at: ${new Date().toUTCString()}`,
        ].join(''),
        domainAbbrevation: location.host,
        moduleName: 'Vorode',
        logType: 'Error',
        errorSeverity: 'CRITICAL',
      },
      false,
    );
  }

  private send(path: string, content: object, isBare: boolean): void {
    if (!this.attempt.communicationid) return;
    this.server.post(path, JSON.stringify(content), { isBare }).catch(() => undefined);
  }
}

const escapeHtml = (text: string) => text.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`);
