import {
  APP_BASE_HREF,
  BrowserPlatformLocation,
  Location,
  LocationStrategy,
  PathLocationStrategy,
  PlatformLocation,
} from '@angular/common';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { throwError } from 'rxjs';
import { BackButton } from '../../device';
import { BreadCrumbService } from '../appservices/breadcrumb';
import { MultiTenancy } from '../appservices/multitenancy';
import { enAppSession } from '../appsessionobjects/enappsession';
import { CommonService } from '../common/common';
import { EncryptedStorage } from '../encryptedstorage/encryptedstorage';
import { BaseBreadcrumbsComponent } from './breadcrumbs';

@Component({ template: '' })
class Page {}

const complete = {
  currentDomainModel: 'b2b',
  isCompleteVersion: 'yes',
  topicStructure: '',
  activeModuleName: '',
  rbtInterface: 'LMS',
};
const oneModule = { ...complete, isCompleteVersion: 'no', activeModuleName: 'vorode' };

async function open(trail: readonly string[], tenant = complete) {
  let pressBack = () => {};
  TestBed.configureTestingModule({
    providers: [
      provideRouter([
        {
          path: 'b2b/vorode',
          component: Page,
          data: { breadcrumb: 'Topics', title: 'E-learn' },
          children: [{ path: 'subtopic/:id', component: Page, data: { breadcrumb: 'Courses' } }],
        },
        { path: '**', component: Page },
      ]),
      provideTranslateService(),
      // The bar reads the browser's own address.
      Location,
      { provide: LocationStrategy, useClass: PathLocationStrategy },
      { provide: PlatformLocation, useClass: BrowserPlatformLocation },
      { provide: APP_BASE_HREF, useValue: '/' },
      { provide: MultiTenancy, useValue: tenant },
      {
        provide: CommonService,
        useValue: { isMobile: () => true, getUserModule: () => throwError(() => new Error('off line')) },
      },
      {
        provide: BackButton,
        useValue: { register: (_: number, handler: () => void) => ((pressBack = handler), () => {}) },
      },
    ],
  });
  await TestBed.inject(Router).navigateByUrl('/b2b/vorode/subtopic/C');
  const fixture = TestBed.createComponent(BaseBreadcrumbsComponent);
  const service = TestBed.inject(BreadCrumbService);
  for (const [at, name] of trail.entries()) {
    service.add(name, `/vorode/subtopic/${at}/`, 'Courses', 'vorode', '', false, false, undefined, '', at);
  }
  if (!trail.length) service.add('Courses', '/vorode', 'Courses', 'vorode', '', true, true);
  await fixture.whenStable();
  const bar = fixture.nativeElement as HTMLElement;
  const arrival = async () => {
    await vi.waitFor(() => expect(location.pathname).not.toBe('/b2b/vorode/subtopic/C'));
    return location.pathname;
  };
  const press = (text: string) => {
    [...bar.querySelectorAll('button')].findLast((button) => button.textContent.trim() === text)?.click();
    return arrival();
  };
  return { bar, component: fixture.componentInstance, service, press, pressBack: () => pressBack(), arrival };
}

const arrow = '';

it.each([
  ['the page before', ['A', 'B', 'C'], arrow, '/b2b/vorode/subtopic/1'],
  ['a page of the trail', ['A', 'B', 'C'], 'A', '/b2b/vorode/subtopic/0'],
  ['the second of two alike names', ['A', 'A', 'C'], 'A', '/b2b/vorode/subtopic/1'],
  ['the module, by its name', ['A', 'B', 'C'], 'Courses', '/b2b/vorode'],
  ['the module, from its first page', ['C'], arrow, '/b2b/vorode'],
])('leads to %s', async (_, trail, button, address) => {
  const { press, bar } = await open(trail);
  expect(bar.textContent.replace(/\s+/g, ' ').trim()).toBe(['Courses', ...trail].join(' '));
  expect(await press(button)).toBe(address);
});

it.each([
  ['the first module', complete, '[{"path":"/library"}]', '/b2b/library'],
  ['the index page when no module can be had', complete, '[]', '/b2b/index'],
  ['the home page of the other interface', { ...complete, rbtInterface: 'LXP' }, '[]', '/b2b/home'],
  ['the only module', oneModule, '[{"path":"/library"}]', '/b2b/vorode'],
])('leads from a start page to %s', async (_, tenant, modules, address) => {
  const { bar, pressBack, arrival } = await open([], tenant);
  expect(bar.textContent).toBe('');
  TestBed.inject(EncryptedStorage).set(enAppSession.userModule, modules);
  pressBack();
  expect(await arrival()).toBe(address);
});

it("leads to the home page by the phone's button when the page was opened from outside", async () => {
  localStorage.setItem('islaunchfromextmodule', 'true');
  const { bar, pressBack, arrival } = await open(['A', 'C']);
  expect(bar.textContent).toBe('');
  pressBack();
  expect(await arrival()).toBe('/b2b/index');
});

it("goes nowhere by the phone's button while a page holds it", async () => {
  const { service, pressBack, arrival } = await open(['A', 'B', 'C']);
  service.isGoback = false;
  pressBack();
  service.isGoback = true;
  pressBack();
  expect(await arrival()).toBe('/b2b/vorode/subtopic/1');
});

it('tells the trail that the routes name', async () => {
  const { component } = await open([]);
  const trail = component.getBreadcrumbs(TestBed.inject(Router).routerState.root);
  expect(trail.map(({ label, url, params }) => [label, url, params])).toEqual([
    ['Topics', '/b2b/vorode', {}],
    ['Courses', '/b2b/vorode/subtopic/C', { id: 'C' }],
  ]);
});
