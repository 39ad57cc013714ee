/*
 * Checks language changes from the request for the texts to the turned page, with the HTTP answers
 * given by hand. A test changes the language, answers the file's request and waits for loaded or
 * for the page to settle before it looks. The events collected in announced show which languages
 * were really applied, while stored shows what was remembered.
 */
import { Component } from '@angular/core';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import {
  provideTranslateLoader,
  provideTranslateParser,
  provideTranslateService,
  TranslateService,
} from '@ngx-translate/core';
import { AppSessionObject } from '../appsessionobjects/appsessionobject';
import { Events } from './events';
import { LanguageFiles, LanguageNumbers, MultilingualModule, MultiLingualService } from './multilingual';

@Component({
  imports: [MultilingualModule],
  template: `<main multilingual>{{ 'GREETING' | translate }}</main>`,
})
class Page {}

let languages: MultiLingualService;
let http: HttpTestingController;
let announced: string[];

beforeEach(() => {
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      provideTranslateService({
        loader: provideTranslateLoader(LanguageFiles),
        parser: provideTranslateParser(LanguageNumbers),
      }),
    ],
  });
  languages = TestBed.inject(MultiLingualService);
  http = TestBed.inject(HttpTestingController);
  announced = [];
  TestBed.inject(Events).subscribe('changeLanguage', ({ lngcode }) => announced.push(lngcode));
});

/**
 * Throws unless exactly one such request is open, so it also proves that overlapping changes share
 * one request.
 */
const file = (code: string) => http.expectOne(`./assets/i18n/${code}.json`);
/**
 * The choice as it was given, then the lower-case code: 'AR' gives ['AR', 'ar'].
 */
const stored = async () => [
  await TestBed.inject(AppSessionObject).getLanguage(),
  localStorage.getItem('lngCode'),
];

it('turns the page to the new language and back', async () => {
  const page = TestBed.createComponent(Page);
  const main = page.nativeElement.querySelector('main') as HTMLElement;
  languages.changeLanguage('AR');
  expect(await stored()).toEqual(['AR', 'ar']);
  file('ar').flush({ GREETING: 'مرحبا' });
  await page.whenStable();
  expect([main.dir, main.lang, main.textContent, document.documentElement.dir]).toEqual([
    'rtl',
    'ar',
    'مرحبا',
    'rtl',
  ]);

  languages.changeLanguage('en');
  file('en').flush({ GREETING: 'Hello' });
  await page.whenStable();
  // Only the class of the opposite direction is removed, so 'ar' stays beside 'en'.
  expect([main.dir, main.textContent, main.className, document.documentElement.dir]).toEqual([
    'ltr',
    'Hello',
    'ar ltr en',
    'ltr',
  ]);
  expect(announced).toEqual(['ar', 'en']);
});

it('writes decimal numbers within texts as the language does, and nothing else', async () => {
  languages.changeLanguage('de');
  file('de').flush({ STARS: '{{average}} von {{most}}, Version {{version}}' });
  await languages.loaded;
  // '4.70' keeps its last zero and gets a comma; '8.4.2' is no decimal number and stays.
  const values = { average: '4.70', most: 5, version: '8.4.2' };
  expect(TestBed.inject(TranslateService).instant('STARS', values)).toBe('4,70 von 5, Version 8.4.2');
});

it('falls back to English texts when a file is missing or damaged, and says so when those are missing too', async () => {
  languages.changeLanguage('ar');
  languages.changeLanguage('ar'); // as each start does
  file('ar').flush('<html>', { status: 404, statusText: 'Not Found' });
  // English is asked for only once the failure of the Arabic file has been handled, which takes
  // some asynchronous steps, hence the repeated tries.
  await vi.waitFor(() => file('en').flush({ GREETING: 'Hello' }));
  expect(await languages.loaded).toBe(true);
  // The first of the two changes is outdated by then and announces nothing.
  expect(announced).toEqual(['en']);
  expect(await stored()).toEqual(['ar', 'ar']);
});

it('stays with the texts that the learner reads when those of another language do not come', async () => {
  languages.changeLanguage('ar');
  file('ar').flush({});
  await languages.loaded;
  languages.changeLanguage('en');
  file('en').error(new ProgressEvent('error'));
  // The fallback is the language in use before the change: 'ar' is already loaded and needs no
  // second request.
  expect(await languages.loaded).toBe(true);
  expect(TestBed.inject(TranslateService).getCurrentLang()).toBe('ar');
});

it('follows the last choice, however late the file of an earlier one arrives', async () => {
  languages.changeLanguage('ar');
  languages.changeLanguage('en');
  file('en').flush({ GREETING: 'Hello' });
  await languages.loaded;
  // This answer belongs to change 1 while the count stands at 2, so load drops it without an
  // event.
  file('ar').flush({ GREETING: 'مرحبا' });
  await languages.loaded;
  expect(announced).toEqual(['en']);
});

it.each([
  ['/', null],
  ['/admin/users', 'ar'],
])('on %s speaks English without taking it for a choice', async (address, code) => {
  history.replaceState(null, '', address);
  if (code) languages.changeLanguage(code);
  else await languages.initLanguage();
  file('en').flush({});
  expect(await languages.loaded).toBe(true);
  // Nothing is stored as the choice, neither for a visitor who has none nor for the 'ar' asked for
  // on the admin page; only the code of the language in use is kept.
  expect(await stored()).toEqual([null, 'en']);
});
