import { chromium } from '@playwright/test';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { settings } from '../../src/environments/settings.ts';
import { launchQuery } from '../../src/wire/launchdata.ts';
import { findChromium } from '../chromium.mjs';
import { buildLaunchPages, launchPagesBuild } from '../launchpages.ts';

const site = 'http://course.example';
const calls = 2000;

/** Compressed bytes of the page in which SCORM courses run, with its script and its style. */
export async function launchPageSize(): Promise<number> {
  await buildLaunchPages();
  return gzipSync(await readFile(join(launchPagesBuild, 'SCORM/Launch.html'))).length;
}

/**
 * Time of 2,000 values set by a course that keeps 60 kB, for each unit of time that it takes to write the same
 * records to local storage.
 */
export async function setValueRatio(): Promise<number> {
  await buildLaunchPages();
  const html = await readFile(join(launchPagesBuild, 'SCORM/Launch.html'), 'utf8');
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const page = await browser.newPage();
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
    return await page.evaluate(compare, calls);
  } finally {
    await browser.close();
  }
}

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
