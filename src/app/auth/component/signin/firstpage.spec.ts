import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { of, throwError } from 'rxjs';
import { provideDevice } from '../../../../device';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { MultiTenancy } from '../../../appservices/multitenancy';
import { NavigationService } from '../../../appservices/navigation';
import { CommonService } from '../../../common/common';
import { EncryptedStorage } from '../../../encryptedstorage/encryptedstorage';
import { FirstPage } from './firstpage';

const routes = [
  ...['vorode/:topicID', 'library'].map((path) => ({ path, loadChildren: async () => [] })),
  { path: 'index', children: [] },
];
const library = JSON.stringify([{ path: '/library' }]);
const link = JSON.stringify(['b2b', 'vorode', 'details', '7']);
const oneModule = { isCompleteVersion: 'no', activeModuleName: 'vorode' };

/** `modules`: what the server answers; undefined for a failure. */
async function firstPageOf(
  tenant: Partial<MultiTenancy>,
  modules: unknown,
  stored: { userModule?: string; isFromCart?: string; link?: string },
) {
  localStorage.clear();
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideTranslateService(),
      provideDevice(),
      provideRouter([{ path: 'b2b', loadChildren: async () => [{ path: '', children: routes }] }]),
    ],
  });
  const store = TestBed.inject(EncryptedStorage);
  store.set(enAppSession.userModule, stored.userModule);
  store.set(enAppSession.isFromCart, stored.isFromCart);
  store.set('deeplinkReturnURL', stored.link);
  Object.assign(TestBed.inject(MultiTenancy), { currentDomainModel: 'b2b' }, tenant);
  const answer = modules === undefined ? throwError(() => new Error('out of reach')) : of(modules);
  vi.spyOn(TestBed.inject(CommonService), 'getUserModule').mockReturnValue(answer as never);
  const navigate = vi.spyOn(TestBed.inject(NavigationService), 'navigate').mockResolvedValue(true);
  await TestBed.inject(FirstPage).redirectToModule();
  return { page: navigate.mock.lastCall?.[0], linkLeft: store.read('deeplinkReturnURL') };
}

it.each([
  [
    'the server’s first module that has a screen',
    {},
    [{ path: '/index' }, { path: '/forum' }, { path: '/vorode' }],
    { userModule: library },
    ['/vorode'],
  ],
  ['the stored module', {}, undefined, { userModule: library }, ['/library']],
  ['the start page', {}, [], { userModule: '[]' }, ['/index']],
  ['the start page', {}, { error: 'no list' }, {}, ['/index']],
  ['the only module', oneModule, [{ path: '/library' }], {}, ['/vorode']],
  ['a link before the only module', oneModule, [], { link }, ['b2b', 'vorode', 'details', '7']],
  ['the cart', { rbtInterface: 'LXP' }, [], { isFromCart: '/shoppingcart' }, ['b2b/shoppingcart']],
  ['the experience’s home', { rbtInterface: 'LXP' }, undefined, { userModule: library }, ['b2b/home']],
  ['a link before that', { rbtInterface: 'LXP' }, [], { userModule: library, link }, JSON.parse(link)],
])('opens %s (%o, %o, %o)', async (_page, tenant, modules, stored, page) => {
  expect((await firstPageOf(tenant, modules, stored)).page).toEqual(page);
});

it.each([
  [link, ['b2b', 'vorode', 'details', '7'], null],
  ['[]', ['/vorode'], '[]'],
  ['{broken', ['/vorode'], '{broken'],
])('follows the link %s once', async (asked, page, linkLeft) => {
  expect(await firstPageOf({}, [{ path: '/vorode' }], { link: asked })).toEqual({ page, linkLeft });
});

it.each([
  ['/b2b/vorode/courses/a404b?isLXPItemEnrolled=false', true],
  ['/b2b/404', false],
  ['/404?from=mail', false],
  ['/', false],
  ['', false],
  ['https://elsewhere.example/b2b/vorode', false],
  ['//elsewhere.example/b2b/vorode', false],
])('leads back to %s after the sign-in: %s', async (asked, isOpened) => {
  await firstPageOf({}, [{ path: '/vorode' }], {});
  const open = vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
  await TestBed.inject(FirstPage).openAsked(asked);
  expect(open.mock.calls).toEqual(isOpened ? [[asked]] : []);
});
