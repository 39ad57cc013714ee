import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { type CanActivateFn, provideRouter, Router } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { Platform, provideDevice } from '../../device';
import { enAppSession } from '../appsessionobjects/enappsession';
import { MultiTenancy } from '../appservices/multitenancy';
import { CommonService } from '../common/common';
import { EncryptedStorage } from '../encryptedstorage/encryptedstorage';
import { AppGuard, AuthGuard } from './guards';

@Component({ template: '' })
class Page {}

const visitor: CanActivateFn = (route, state) => inject(AppGuard).canActivate(route, state);
const learner: CanActivateFn = (route, state) => inject(AuthGuard).canActivate(route, state);

async function landing(asked: string, tenant: Partial<MultiTenancy>, session: Record<string, unknown> = {}) {
  localStorage.clear();
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      provideTranslateService(),
      provideDevice(),
      { provide: Platform, useValue: { isPhone: session['phone'] ?? false } },
      provideRouter([
        { path: 'login', component: Page, canActivate: [visitor] },
        { path: 'b2b/:module', component: Page, canActivate: [learner] },
        { path: '**', component: Page },
      ]),
    ],
  });
  const store = TestBed.inject(EncryptedStorage);
  store.set(enAppSession.domainID, '41');
  store.set(enAppSession.DomainObject, '[]');
  for (const [key, value] of Object.entries(session))
    if (key in enAppSession) store.set(enAppSession[key as keyof typeof enAppSession], value);
  if (session['offline']) vi.spyOn(TestBed.inject(CommonService), 'isOnLine').mockReturnValue(false);
  const tenancy = TestBed.inject(MultiTenancy);
  const router = TestBed.inject(Router);
  await router.navigateByUrl(asked);
  const waiting = router.url;
  Object.assign(tenancy, { currentDomainModel: 'b2b' }, tenant);
  await vi.waitFor(() => expect(router.url).not.toBe(waiting));
  return decodeURIComponent(router.url);
}

const signedIn = { hasLoggedIn: true };

it.each([
  ['/b2b/vorode?a=1', {}, {}, '/login?returnUrl=/b2b/vorode?a=1&q=redirect'],
  ['/login#signup', {}, {}, '/login?q=redirect#signup'],
  ['/b2b/index', { currentDomainModel: 'b2c' }, {}, '/b2chome?returnUrl=/b2c/index'],
  ['/b2b/vorode', { currentDomainModel: 'coaching' }, {}, '/coaching/splash?returnUrl=/coaching/index'],
  ['/login', {}, signedIn, '/b2b/index'],
  ['/login', { currentDomainModel: 'b2c' }, signedIn, '/b2c/index'],
  ['/login', {}, { ...signedIn, phone: true, offline: true }, '/b2b/vorode'],
  ['/login', { isCompleteVersion: 'no' }, { ...signedIn, phone: true, offline: true }, '/b2b/index'],
])('leads from %s (%o) with %o to %s', async (asked, tenant, session, end) => {
  expect(await landing(asked, tenant, session)).toBe(end);
});
