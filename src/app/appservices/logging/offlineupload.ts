import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import * as ApiConstant from '../../api/apiconstant';
import { ApiService } from '../../api/apiservice';
import { AppSessionObject } from '../../appsessionobjects/appsessionobject';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { LocalBackendService } from '../localbackend';

const noTime = 'NaN:NaN:NaN';

type Row = Readonly<Record<string, unknown>>;

const files = {
  CourseData: { file: 'courseList.json', module: 'Vorode' },
  LibraryData: { file: 'libraryList.json', module: 'Library' },
  LPData: { file: 'LPWithCourseDetails.json', module: 'Learning Path' },
  OfflineLoggedData: { file: 'localLogData.json', module: 'OfflineLog' },
} as const;

/** Without its course list a phone has no attempts worth sending. */
const scormFiles = [
  'scormTable.json',
  'UserCourseStatusDetails.json',
  'UserCourseStatusDetailsHistory.json',
  'courseList.json',
];

export type OfflineData = keyof typeof files;

/** Sends the phone's files as they stand, when the server asks for them. It changes none of them. */
@Service()
export class OfflineUpload {
  private readonly _apiService = inject(ApiService);
  private readonly _appSessionObject = inject(AppSessionObject);
  private readonly _localBackendService = inject(LocalBackendService);

  async SendJSONData(kind: OfflineData): Promise<unknown> {
    const { file, module } = files[kind];
    const content = await this.read<unknown>(file).catch(() => null);
    if (content === null || (Array.isArray(content) && !content.length)) return 'no file for send';
    return this.postOfflineModiledata(module, content);
  }

  async SendScormData(): Promise<unknown> {
    const [attempts, statuses, history] = await Promise.all(
      scormFiles.map(async (file) => (await this.read<readonly Row[]>(file)) ?? []),
    ).catch(() => [[], [], []]);
    if (!attempts.length) return 'no data for sync';
    const domainID = this._appSessionObject.text(enAppSession.domainID);
    return this.postOfflineModiledata(
      'ScormData',
      attempts.map((attempt) => scormSyncRecord(attempt, statuses, history, domainID)),
    );
  }

  private read<T>(file: string): Promise<T | null> {
    return firstValueFrom(this._localBackendService.get<T>(file));
  }

  private postOfflineModiledata(module: string, content: unknown): Promise<unknown> {
    const domainID = encodeURIComponent(this._appSessionObject.text(enAppSession.domainID));
    const userCode = encodeURIComponent(this._appSessionObject.text(enAppSession.UserCode));
    const query = `?DomainID=${domainID}&UserCode=${userCode}&ModuleCode=${encodeURIComponent(module)}`;
    const form = new FormData();
    form.set('UserResponseData', JSON.stringify(content));
    return firstValueFrom(
      this._apiService.post(ApiConstant.supportModule.postmobileBackendDta + query, form),
    );
  }
}

/** One attempt with the state of its course, fields in the order of the wire. */
export function scormSyncRecord(
  attempt: Row,
  statuses: readonly Row[],
  history: readonly Row[],
  domainID: string,
): Row {
  const isSameCourse = (row: Row) =>
    `${row['CourseID']}` === `${attempt['courseID']}` && `${row['UserID']}` === `${attempt['userID']}`;
  const status = statuses.find(isSameCourse);
  return {
    CourseID: attempt['courseID'],
    ScormItemID: attempt['scormItemID'],
    DomainID: integer(domainID),
    UserID: attempt['userID'],
    LessonStatus: filled(attempt['LessonStatus']),
    CourseName: attempt['courseName'],
    Entry: filled(attempt['Entry']),
    TotalTime: attempt['TotalTime'] === noTime ? '' : attempt['TotalTime'],
    SessionTime: attempt['SessionTime'] === noTime ? '' : filled(attempt['SessionTime']),
    ExitType: filled(attempt['ExitType']),
    SuspendData: filled(attempt['SuspendData']),
    LessonLocation: filled(attempt['LessonLocation']),
    MinScore: filled(attempt['MinScore']),
    MaxScore: filled(attempt['MaxScore']),
    RawScore: filled(attempt['RawScore']),
    LessonMode: filled(attempt['LessonMode']),
    LastAccessed_Date: filled(attempt['LastAccessed_Date']),
    CourseDetails: status
      ? [{ ...courseStatus(status), CourseHistory: history.filter(isSameCourse).map(courseStatus) }]
      : [],
  };
}

function courseStatus(row: Row): Row {
  return {
    CourseID: integer(row['CourseID']),
    DomainID: integer(row['DomainID']),
    UserID: integer(row['UserID']),
    Course_Status: filled(row['Course_Status']),
    Assessment_Status: filled(row['Assessment_Status']),
    AssessmentAttempts: filled(row['AssessmentAttempts']),
    RawScore: filled(row['RawScore'], '0'),
    TotalTime: row['TotalTime'] === noTime ? '' : (row['TotalTime'] ?? ''),
    Suspend_Data: filled(row['Suspend_Data']),
    CourseCompletion_Date: row['CourseCompletion_Date'],
    LastAccessed_Date: row['LastAccessed_Date'],
  };
}

/** Missing values may stand in the phone's tables as the text "null". */
function filled(value: unknown, otherwise = ''): unknown {
  return value === undefined || value === null || value === 'null' ? otherwise : value;
}

function integer(value: unknown): number {
  return parseInt(`${value}`, 10);
}
