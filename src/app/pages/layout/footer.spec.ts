import { TestBed } from '@angular/core/testing';
import { ActivatedRoute } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { Windows } from '../../../device';
import { AppBase } from '../../appbase';
import { FooterComponent } from './footer';

const simple = { rbtIsAdvancedFooter: 'No', txtCopyright: 'Harbour Academy' };
const screens = {
  pathFromRoot: [{ routeConfig: { children: [{ path: 'aboutus', loadChildren: () => [] }] } }],
};
const advanced = {
  rbtShowAboutUS: 'yes',
  rbtShowDisclaimer: 'yes',
  txtFacebookUrl: 'https://places.example/f',
  txtTwitterUrl: 'NA',
};
const maker = '© 2019 Ambrel Info';

it.each([
  ['a copyright line', simple, false, `COPYRIGHT © 2027. Harbour Academy POWEREDBY AMBREL INFO`],
  ['links to what there is, unless the simple form is chosen', advanced, false, `ABOUTUS ${maker} Facebook`],
  ['no other places on a phone', advanced, true, `ABOUTUS ${maker}`],
  ['nothing for a tenant who hides it', { ...simple, rbtPoweredByAmbrelInfo: 'No' }, false, ''],
])('shows %s', async (_, settings: Record<string, string>, isPhone, text) => {
  vi.setSystemTime('2027-03-01');
  const base = {
    _commonService: { isMobile: () => isPhone, isAppInitialized: async () => '1' },
    _appSessionObject: { getDomainSetting: async (key: string) => [{ SwitchValue: settings[key] ?? '' }] },
  };
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: ActivatedRoute, useValue: screens },
      { provide: AppBase, useValue: base },
      { provide: Windows, useValue: {} },
    ],
  });
  const fixture = TestBed.createComponent(FooterComponent);
  await fixture.whenStable();
  const page = fixture.nativeElement as HTMLElement;
  const letters = (from: string) => from.replace(/\s/g, '');
  expect(letters(page.textContent)).toBe(letters(text));
});
