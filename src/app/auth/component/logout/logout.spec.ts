import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { provideDevice } from '../../../../device';
import { Events } from '../../../appservices/events';
import { MultiTenancy } from '../../../appservices/multitenancy';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { CommonService } from '../../../common/common';
import { EncryptedStorage } from '../../../encryptedstorage/encryptedstorage';
import { LogoutComponent } from './logout';

it.each([
  ['b2c', {}, ['partner', 'Quay & Co']],
  ['b2c', { isCouponCode: true }, ['/proxy', 'Quay & Co']],
  ['b2b', {}, ['/proxy', '']],
])('leads learners of a %s tenant (%o) to %o', async (currentDomainModel, extra, end) => {
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting(), provideTranslateService(), provideDevice()],
  });
  const store = TestBed.inject(EncryptedStorage);
  const session = { UserCode: 'nadia', hasLoggedIn: true, thirdPartyName: 'Quay & Co', ...extra };
  for (const [key, value] of Object.entries(session)) store.set(enAppSession[key as 'UserCode'], value);
  Object.assign(TestBed.inject(MultiTenancy), { currentDomainModel });
  vi.spyOn(TestBed.inject(CommonService), 'isAppInitialized').mockResolvedValue('93');
  let place = '';
  vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockImplementation(
    async (url) => !!(place = String(url)),
  );
  TestBed.inject(Events).subscribe('checkForThirdParty', () => (place = 'partner'));

  TestBed.createComponent(LogoutComponent).detectChanges();
  await vi.waitFor(() => expect(place).not.toBe(''));
  expect([place, String(store.read(enAppSession.thirdPartyName) ?? '')]).toEqual(end);
  expect(store.read(enAppSession.UserCode)).toBeNull();
});
