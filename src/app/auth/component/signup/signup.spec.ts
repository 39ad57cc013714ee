import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { provideDevice } from '../../../../device';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { EncryptedStorage } from '../../../encryptedstorage/encryptedstorage';
import type { B2BRegistrationRequest } from '../../registration';
import { Registration } from './registration';
import { SignUpForm } from './signupform';

beforeEach(() => {
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      provideRouter([]),
      provideTranslateService(),
      provideDevice(),
      Registration,
    ],
  });
  const store = TestBed.inject(EncryptedStorage);
  store.set(enAppSession.domainID, '41');
  store.set(enAppSession.apiSecretKey, 'harbour-secret-key');
});

it.each([
  ['OTP send to registered email id.|7', true, 'OTPSENDTOana@reed.example'],
  ['Email id already exists|0', false, 'ana@reed.example EMAILEXISTS'],
  ['Mobile Number already exists|0', false, 'USERISEXISTS'],
  ['User already exists in norvale hirelane~ask the desk|0', true, 'VALIDATIONSUCCESSFUL'],
  ['User not eligible in norvale hirelane~0|0', false, 'USEREXISTHIRELANE'],
  ['Server is tired|0', false, 'SOMETHING_WENT_WRONG'],
  [null, false, 'SOMETHING_WENT_WRONG'],
])('gives the form back after "%s" unless that opens the next step: %s', async (reply, isDone, text) => {
  const record = { EmailID: 'ana@reed.example', UserCode: 'ana', coupancode: '' } as B2BRegistrationRequest;
  const outcome = TestBed.inject(Registration).register(record);
  const request = TestBed.inject(HttpTestingController).expectOne(({ url }) => url.endsWith('Registration'));
  if (reply) request.flush(reply);
  else request.error(new ProgressEvent('error'));
  expect(await outcome).toMatchObject({ isDone, text });
});

it('forgets state and city when another country is chosen', async () => {
  const page = TestBed.createComponent(SignUpForm).nativeElement as HTMLElement;
  const server = TestBed.inject(HttpTestingController);
  const list = (name: string) =>
    [...page.querySelectorAll('app-field')]
      .find((field) => field.querySelector('label')?.textContent.trim() === name.toUpperCase())!
      .querySelector('select')!;
  /** Answers what the form asks for the list, and chooses from it. */
  const choose = async (name: string, parent: number, id: string) => {
    const MasterData = [1, 2].map((Id) => ({ Id, Name: `${name} ${Id}` }));
    const asked = `MasterName=${name}&PerentID=${parent}`;
    await vi.waitFor(() => server.expectOne(({ url }) => url.includes(asked)).flush([{ MasterData }]));
    await vi.waitFor(() => expect(list(name).options).toHaveLength(3));
    pick(name, id);
  };
  const pick = (name: string, id: string) => {
    list(name).value = id;
    list(name).dispatchEvent(new Event('input', { bubbles: true }));
  };
  await choose('Country', -1, '1');
  await choose('State', 1, '2');
  await choose('City', 2, '1');
  pick('Country', '2');
  await vi.waitFor(() => {
    page.querySelector('form')!.requestSubmit();
    expect(page.textContent).toMatch(/STATEREQUIRED.*CITYREQUIRED/s);
  });
});
