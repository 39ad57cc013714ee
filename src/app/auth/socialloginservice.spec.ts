/*
 * Tests sign-in through LinkedIn and Microsoft without a real window or server. The fake `Windows`
 * keeps the query of the address it is told to show in `shown`. `signIn` then plays the provider
 * by calling `window.oAuthResponse`, and the server by answering the token exchange from
 * `replies`.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { lastValueFrom } from 'rxjs';
import { provideDevice, Windows } from '../../device';
import { codeChallenge, SocialLoginService } from './socialloginservice';

const email = 'astrid@learn.example';
const profile = JSON.stringify({ id: 'm1', localizedFirstName: 'Astrid', localizedLastName: '' });
const mail = JSON.stringify({ elements: [{ 'handle~': { emailAddress: email } }] });
/**
 * LinkedIn's reply is one text of three parts joined by "seprator"; Microsoft's is a single JSON
 * object.
 */
const replies = {
  LinkedIn: `${profile}seprator${mail}seprator1234`,
  Microsoft: JSON.stringify({ name: 'Astrid', upn: email }),
};

let shown: URLSearchParams;

beforeEach(() => {
  // `closed` never settles, so no test sees the learner close the window.
  const openPage = () => ({
    show: (url: string) => (shown = new URL(url).searchParams),
    close: () => undefined,
    closed: new Promise(() => undefined),
  });
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      provideTranslateService(),
      provideDevice(),
      { provide: Windows, useValue: { openPage } },
    ],
  });
});

/** The provider sends the learner back, and the server says who came. */
async function signIn(provider: keyof typeof replies, answer: { refusal?: string; state?: string } = {}) {
  const service = TestBed.inject(SocialLoginService);
  service.signIn(provider);
  // A state from the case wins; otherwise the one that the service itself sent comes back.
  const { refusal = '', state = shown.get('state')! } = answer;
  window.oAuthResponse?.(refusal ? '' : 'code', refusal && 'denied', refusal, state);
  // A rejection becomes text, so that problems and users can be compared alike.
  const user = lastValueFrom(service.signInResponse()).catch(String);
  // The exchange goes out some microtasks later, and `match` sees only what has been sent by then.
  // Awaiting `user` here would wait for a reply that is not yet given.
  await Promise.resolve();
  await Promise.resolve();
  // `match` may find nothing, where `expectOne` would throw; `sent` is then undefined.
  const [exchange] = TestBed.inject(HttpTestingController).match(({ url }) => url.includes('/token/oauth/'));
  exchange?.flush(replies[provider]);
  return { user: await user, sent: exchange?.request.body };
}

it.each([
  ['LinkedIn', { state: '' }, 'NOTYOURSIGNIN'],
  ['Microsoft', { state: 'guessed' }, 'NOTYOURSIGNIN'],
  ['LinkedIn', { refusal: 'Not today' }, 'Not today'],
] as const)('hears from %s with %o: %s, and tries again', async (provider, answer, problem) => {
  expect(await signIn(provider, answer)).toEqual({ user: problem, sent: undefined });
  // The same service instance must recover from the failed attempt.
  expect((await signIn(provider)).user).toMatchObject({ email, name: 'Astrid' });
});

it('proves to Microsoft that the one who asks is the one who began', async () => {
  const { sent } = await signIn('Microsoft');
  // The verifier is the second part of `deviceID`, split at "~".
  const verifier = sent.deviceID.split('~')[1];
  // RFC 7636 allows at most 128 characters. It also allows "~", which would break the split above.
  expect(verifier).toMatch(/^[\w.-]{128}$/);
  expect(shown.get('code_challenge')).toBe(codeChallenge(verifier));
  // RFC 7636, appendix B
  const known = codeChallenge('dBjftJeZ4CVP-mB92K27uhbUJU1p1r_wW1gFWFOEjXk');
  expect(known).toBe('E9Melhoa2OwvFrEMTJguCHaoeK1t8URWbuGJSstw-cM');
});
