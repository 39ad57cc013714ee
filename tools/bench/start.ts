import type { Browser } from '@playwright/test';
import { median, ratio, withPage, type Measure } from './browser.ts';

const rounds = 9;

/** What a learner waits for before signing in, beside the smallest page that the framework can show. */
export async function measureStart(browser: Browser, client: string, emptyPage: string): Promise<Measure[]> {
  const times = { client: [] as number[], emptyPage: [] as number[] };
  for (let round = 0; round < rounds; round++) {
    times.emptyPage.push(await timeUntil(browser, emptyPage, 'input'));
    times.client.push(await timeUntil(browser, client, signInField));
  }
  const { bytes, requests } = await loadOf(browser, client);
  return [
    {
      name: 'Loaded until the sign-in screen, compressed',
      value: `${Math.round(bytes / 1000)} kB`,
      aim: '185 kB',
    },
    { name: 'Requests until the sign-in screen', value: String(requests) },
    {
      name: 'Sign-in screen usable, against an empty page',
      value: ratio(median(times.client) / median(times.emptyPage)),
      aim: '2',
    },
  ];
}

export const signInField = 'input[autocomplete="username"]:enabled';

/** The page tells the time itself: a question from outside would cost it more than its own start. */
const timeUntil = (browser: Browser, address: string, field: string) =>
  withPage(browser, async (page) => {
    await page.addInitScript((selector) => {
      // Under a tool, not for visitors, the browser reads the whole program again to say where an Error was made. The
      // framework makes one while it loads.
      globalThis.Error = new Proxy(Error, {
        construct: (_, [message], type) => Object.assign(Object.create(type.prototype), { message }),
      });
      const look = () => {
        if (document.querySelector(selector)) console.debug('usable', performance.now());
        else requestAnimationFrame(look);
      };
      look();
    }, field);
    const usable = page.waitForEvent('console', (message) => message.text().startsWith('usable'));
    await page.goto(address);
    return Number((await usable).text().split(' ')[1]);
  });

const loadOf = (browser: Browser, address: string) =>
  withPage(browser, async (page) => {
    const session = await page.context().newCDPSession(page);
    let bytes = 0;
    let requests = 0;
    session.on('Network.requestWillBeSent', () => requests++);
    session.on('Network.loadingFinished', ({ encodedDataLength }) => (bytes += encodedDataLength));
    await session.send('Network.enable');
    await page.goto(address);
    await page.locator(signInField).waitFor();
    await page.waitForLoadState('networkidle');
    return { bytes, requests };
  });
