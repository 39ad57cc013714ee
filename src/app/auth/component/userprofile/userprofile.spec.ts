import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { provideDevice } from '../../../../device';
import { LoggingService } from '../../../appservices/logging/loggingservice';
import { ModalService } from '../../../appservices/modal';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { EncryptedStorage } from '../../../encryptedstorage/encryptedstorage';
import { GlobalErrorHandler } from '../../../errorhandler/globalerrorhandler';
import { CourseServer } from '../../../learning/testing';
import { pictureMistake } from './profile';
import { ProfileService } from './profileservice';
import { UserProfileComponent } from './userprofile';

let server: CourseServer;
let store: EncryptedStorage;
let said: string[];

async function open(session: Partial<Record<keyof typeof enAppSession, unknown>>) {
  TestBed.configureTestingModule({
    providers: [
      provideRouter([]),
      provideTranslateService(),
      provideDevice(),
      server.provider,
      ProfileService,
      { provide: GlobalErrorHandler, useValue: { logError() {} } },
      { provide: LoggingService, useValue: { setEventlog() {}, savePageSession() {} } },
      { provide: ModalService, useValue: { error: (text: string) => said.push(text) } },
    ],
  });
  store = TestBed.inject(EncryptedStorage);
  const usual = { domainID: '41', domainUrl: 'https://harbour.example', UserAccountID: '5101' };
  for (const [key, value] of Object.entries({ ...usual, ...session }))
    store.set(enAppSession[key as keyof typeof enAppSession], value);
  const fixture = TestBed.createComponent(UserProfileComponent);
  const page = fixture.nativeElement as HTMLElement;
  const press = async (text: string) => {
    await fixture.whenStable();
    const buttons = [...page.querySelectorAll('button')];
    buttons.findLast((one) => one.textContent.includes(text))!.click();
    await fixture.whenStable();
  };
  await fixture.whenStable();
  return { page, press, settle: () => fixture.whenStable() };
}

beforeEach(() => {
  said = [];
  server = new CourseServer();
  server.answers.set('GET v1/DomainSettings/TimeZoneDetails', [{ Ref_TimeZone_ID: 2, Time: 'Berlin' }]);
});

it('sends the whole profile, and remembers only what the server took', async () => {
  server.answers.set('POST v1/User/EditProfile', { message: 'NOT TODAY' });
  const { page, press } = await open({
    FirstName: 'Nadia',
    MiddleName: 'NA',
    LastName: 'Ferreira',
    CityName: 'NA',
    UserPhoto: String.raw`\Images\5101.png`,
    TimeZoneID: 2,
    defaultLanguage: 'en',
    languageMaster: JSON.stringify([{ Ref_Language_ID: 7, Language_Code: 'EN', Language_Name: 'English' }]),
    UserMasters: JSON.stringify([{ UserMaster_Name: 'Department', UserMasterData_Name: 'Kitchen' }]),
  });
  expect(page.querySelector('.who > h2')?.textContent.trim()).toBe('Nadia  Ferreira');
  const format = [...page.querySelectorAll('select')].at(-1)!;
  expect(format.value).toBe('1');
  format.value = '3';
  format.dispatchEvent(new Event('input'));

  await press('SAVECHANGES');
  expect(page.textContent).toContain('NOTUPDATED');
  expect(store.read(enAppSession.DateFormatID)).toBeNull();
  server.answers.set('POST v1/User/EditProfile', { message: 'User deatils update successfully' });
  await press('SAVECHANGES');
  expect(page.textContent).toContain('UPDATESUCCESS');
  expect(store.read(enAppSession.DateFormatID)).toBe('3');
  const [sent] = server.bodies('POST v1/User/EditProfile') as object[];
  expect(sent).toMatchObject({
    MiddleName: 'NA',
    city: '',
    TimeZoneID: '2',
    DateFormateID: 3,
    Language: 'en',
    Ref_language_ID: 7,
    department: 'Kitchen',
    UserImage: String.raw`\Images\5101.png`,
    ChangedFields: ['DateFormateID'],
  });
  expect(JSON.parse(JSON.stringify(sent))).not.toHaveProperty('designation');
});

it('shows pictures as the server names them, and none once the learner has removed it', async () => {
  server.answers.set('POST v1/User/RemoveUserProfilePicture', true);
  const { page, press, settle } = await open({ UserPhoto: String.raw`D:\platform\Images\5101.png` });
  const picture = () => page.querySelector('img')?.getAttribute('src');
  expect(picture()).toBe(String.raw`https://harbour.example/Images\5101.png`);
  await press('REMOVE');
  await settle();
  expect(server.bodies('POST v1/User/RemoveUserProfilePicture')).toEqual([
    { Ref_Domain_Id: '41', Ref_User_Id: '5101', UserPhoto: '' },
  ]);
  const standIn = './assets/app/media/img/user_icon.svg';
  expect([picture(), store.read(enAppSession.UserPhoto)]).toEqual([standIn, standIn]);

  TestBed.resetTestingModule();
  const again = await open({ UserPhoto: standIn });
  expect(again.page.querySelector('img')?.getAttribute('src')).toBe(standIn);
  expect(again.page.querySelector('#Profile_update')?.textContent).not.toContain('REMOVE');
});

it.each([
  [String.raw`\Images\5102.png`, String.raw`\Images\5102.png`],
  ['https://files.example/Images/5102.png', '/Images/5102.png'],
])('saves where a new picture lies, unless it was removed again: %s', async (Value, UserImage) => {
  server.answers.set('POST Admin/V2/SaveFile/File', { Key: 1, Value });
  server.answers.set('POST v1/User/RemoveUserProfilePicture', true);
  server.answers.set('POST v1/User/EditProfile', {});
  const { page, press } = await open({});
  const chooser = page.querySelector<HTMLInputElement>('input[type=file]')!;
  const files = [new File(['picture'], 'me.png', { type: 'image/png' })];
  Object.defineProperty(chooser, 'files', { value: files });
  chooser.dispatchEvent(new Event('change'));
  await vi.waitFor(() => press('UPLOAD'));
  await press('SAVECHANGES');
  await press('REMOVE');
  await press('SAVECHANGES');
  expect(server.bodies('POST v1/User/EditProfile')).toMatchObject([
    { UserImage, ChangedFields: ['UserImage'] },
    { UserImage: '', ChangedFields: [] },
  ]);
});

it.each([
  [undefined, 'VALIDATEIMAGE'],
  [{ type: 'image/png', size: 2_999_999 }, undefined],
  [{ type: 'image/png', size: 3_000_000 }, 'VALIDATEIMAGESIZE'],
  [{ type: 'image/gif', size: 1 }, 'VALIDATIONIMAGETYPE'],
])('judges the picture %o: %s', (file, mistake) => {
  expect(pictureMistake(file as File | undefined)).toBe(mistake);
});
