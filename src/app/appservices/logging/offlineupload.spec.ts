import { TestBed } from '@angular/core/testing';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { EncryptedStorage } from '../../encryptedstorage/encryptedstorage';
import { OfflineUpload } from './offlineupload';
import { LoggedWorld } from './testing';

describe('OfflineUpload', () => {
  let world: LoggedWorld;
  let upload: OfflineUpload;

  beforeEach(() => {
    world = new LoggedWorld();
    world.isPhone = true;
    TestBed.configureTestingModule({ providers: world.providers });
    const store = TestBed.inject(EncryptedStorage);
    store.set(enAppSession.domainID, '7');
    store.set(enAppSession.UserCode, 'r&d+mira');
    upload = TestBed.inject(OfflineUpload);
  });

  const sent = () =>
    world.received.map(({ path, body }) => ({
      path,
      content: JSON.parse((body as FormData).get('UserResponseData') as string) as unknown,
    }));

  it('sends a whole file and leaves it as it is', async () => {
    const text = '[{"Action":"first"},{"Action":"second"}]';
    world.files.set('localLogData.json', text);
    await upload.SendJSONData('OfflineLoggedData');
    expect(sent()).toEqual([
      {
        path: 'v1/User/APIResponse?DomainID=7&UserCode=r%26d%2Bmira&ModuleCode=OfflineLog',
        content: JSON.parse(text),
      },
    ]);
    expect(world.files.get('localLogData.json')).toBe(text);
  });

  it.each([['[]'], [''], [undefined]])('sends nothing for a file that holds %j', async (text) => {
    if (text !== undefined) world.files.set('LPWithCourseDetails.json', text);
    expect(await upload.SendJSONData('LPData')).toBe('no file for send');
    expect(await upload.SendScormData()).toBe('no data for sync');
    expect(world.received).toEqual([]);
  });

  it('joins each attempt with the state and history of its course, without placeholders', async () => {
    const status = {
      CourseID: '12',
      DomainID: '7',
      UserID: 1201,
      Course_Status: 'null',
      TotalTime: 'NaN:NaN:NaN',
    };
    const tables = {
      'courseList.json': { courses: [] },
      'scormTable.json': [
        { courseID: 12, userID: '1201', IsSyn: '1', SessionTime: 'NaN:NaN:NaN', Entry: 'null', RawScore: 80 },
        { courseID: 13, userID: '1201' },
      ],
      'UserCourseStatusDetails.json': [status],
      'UserCourseStatusDetailsHistory.json': [
        { ...status, RawScore: '55' },
        { ...status, CourseID: 99 },
      ],
    };
    for (const [file, content] of Object.entries(tables)) world.files.set(file, JSON.stringify(content));
    await upload.SendScormData();
    const state = { CourseID: 12, DomainID: 7, UserID: 1201, Course_Status: '', TotalTime: '' };
    expect(sent()[0].content).toMatchObject([
      {
        CourseID: 12,
        SessionTime: '',
        Entry: '',
        RawScore: 80,
        CourseDetails: [{ ...state, RawScore: '0', CourseHistory: [{ ...state, RawScore: '55' }] }],
      },
      { CourseID: 13, CourseDetails: [] },
    ]);
  });
});
