import { describeDevice } from './devicespec';

const webKit = 'AppleWebKit/537.36 (KHTML, like Gecko)';

it.each([
  [
    `Mozilla/5.0 (Windows NT 10.0; Win64; x64) ${webKit} Chrome/131.0.6778.86 Safari/537.36`,
    'Chrome 131.0.6778.86 (131), Windows 10',
  ],
  [
    `Mozilla/5.0 (Windows NT 6.3) ${webKit} Chrome/64.0.3282.140 Safari/537.36 Edge/17.17134`,
    'Microsoft Edge 17.17134 (17), Windows 8.1',
  ],
  [
    `Mozilla/5.0 (Linux; Android 14; Pixel 8) ${webKit} Chrome/131.0.0.0 Mobile Safari/537.36 OPR/86.0`,
    'Opera 86.0 (86), Android 14, mobile',
  ],
  [
    'Mozilla/5.0 (iPhone; CPU iPhone OS 17_5 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Version/17.5 Mobile/15E148 Safari/604.1',
    'Safari 17.5 (17), iOS 17.5.0, mobile',
  ],
  [
    'Mozilla/5.0 (Macintosh; Intel Mac OS X 10.15; rv:133.0) Gecko/20100101 Firefox/133.0',
    'Firefox 133.0 (133), Mac OS X 10.15',
  ],
  ['Opera/9.80 (X11; Linux x86_64) Presto/2.12.388 Version/12.16', 'Opera 12.16 (12), Linux -'],
  ['curious', 'Netscape 5 (5), - -'],
])('reads %s', (userAgent, expected) => {
  const appVersion = userAgent.includes('/') ? userAgent.slice(userAgent.indexOf('/') + 1) : '5.0';
  const spec = describeDevice({
    userAgent,
    appVersion,
    appName: 'Netscape',
    cookieEnabled: true,
    screen: { width: 390, height: 844 },
  });
  const { browser, browserVersion, browserMajorVersion, os, osVersion, mobile } = spec;
  expect(
    `${browser} ${browserVersion} (${browserMajorVersion}), ${os} ${osVersion}${mobile ? ', mobile' : ''}`,
  ).toBe(expected);
  expect(spec.screen).toBe('390 x 844');
});
