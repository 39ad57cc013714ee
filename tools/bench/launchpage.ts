import type { Browser } from '@playwright/test';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { settings } from '../../src/environments/settings.ts';
import { launchQuery } from '../../src/wire/launchdata.ts';
import { launchPagesBuild } from '../launchpages.ts';
import { ratio, withPage, type Measure } from './browser.ts';

const site = 'http://course.example';
const calls = 2000;

/** The page in which SCORM courses run: its size, and what it costs a course that keeps 60 kB. */
export async function measureLaunchPage(browser: Browser): Promise<Measure[]> {
  const html = await readFile(join(launchPagesBuild, 'SCORM/Launch.html'), 'utf8');
  return [
    {
      name: 'Launch page with script and style, compressed',
      value: `${(gzipSync(html).length / 1000).toFixed(1)} kB`,
      aim: '25 kB',
    },
    {
      name: '2,000 values set by a course, against writing them to the storage',
      value: ratio(await setValueRatio(browser, html)),
      aim: '1.5',
    },
  ];
}

const setValueRatio = (browser: Browser, html: string) =>
  withPage(browser, async (page) => {
    await page.route('**/*', (route) => {
      const path = new URL(route.request().url()).pathname;
      if (path === '/Launch.html') return route.fulfill({ contentType: 'text/html', body: html });
      const row = { communicationid: 1, lesson_status: 'incomplete' };
      return route.fulfill({ json: path.endsWith('/InitializeUser') ? [row] : [] });
    });
    const launch = { API_BaseURL: site, url: `${site}/course`, mobileApp: 'mobileapp', course_id: 1 };
    const others = { userId: 1, student_name: '', userCode: '', apiSecretKey: 'key', apiId: '', pass: '' };
    const rest = { coursetype: '', domain_id: 1, SessionTimeSendByCourse: '', p_TotalAccessTime: '' };
    const query = launchQuery(
      { ...launch, ...others, ...rest, learningPathId: '', couponcode: '' },
      settings.storePassPhrase,
    );
    await page.goto(`${site}/Launch.html?${query}`);
    await page.locator('#courseHolder').waitFor();
    return page.evaluate(compare, calls);
  });

/** Runs in the page. */
function compare(calls: number): number {
  const { API } = window as unknown as {
    API: { LMSInitialize(): string; LMSSetValue(name: string, value: string): string };
  };
  API.LMSInitialize();
  const texts = Array.from({ length: calls }, (_, call) =>
    `${call}:`.padEnd(60_000, '{"page":"3","done":true}'),
  );
  API.LMSSetValue('cmi.suspend_data', texts[0]);
  const record = JSON.parse(localStorage.getItem('UserKeyValues') ?? '') as { obj: Record<string, string> };
  const records = texts.map((text) => {
    record.obj['cmi.suspend_data'] = text;
    return JSON.stringify(record);
  });
  const timeOf = (work: (call: number) => void) => {
    const start = performance.now();
    for (let call = 0; call < calls; call++) work(call);
    return performance.now() - start;
  };
  const written = timeOf((call) => localStorage.setItem('UserKeyValues', records[call]));
  const set = timeOf((call) => API.LMSSetValue('cmi.suspend_data', texts[call]));
  return set / written;
}
