import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { exportJWK, generateKeyPair, type JWTPayload, SignJWT } from 'jose';
import { provideDevice } from '../../device';
import { enAppSession } from '../appsessionobjects/enappsession';
import { EncryptedStorage } from '../encryptedstorage/encryptedstorage';
import { ADFSTokenService } from './adfstokenservice';

const own = await generateKeyPair('RS256');
const foreign = await generateKeyPair('RS256');
const home = 'https://learn.example/home';
const good = { iss: 'https://adfs.example/adfs', aud: home, exp: 60, email: 'astrid@learn.example' };
const failed = { problem: 'UNABLETOFETCHTOKEN' };
const notYours = { problem: 'NOTYOURSIGNIN' };

it.each<[string, JWTPayload, string, object, CryptoKey?]>([
  ['a sound token', good, '?code=1&state=STATE', { userCode: 'astrid@learn.example' }],
  [
    'both names',
    { ...good, iss: 'http://adfs.example/adfs/services/trust', sub: 'astrid' },
    '?code=1&state=STATE',
    { userCode: 'astrid' },
  ],
  [
    'a list of addresses',
    { ...good, email: '', 'E-Mail-Addresses': ['Astrid@Learn.example'] },
    '?code=1&state=STATE',
    { userCode: 'astrid@learn.example' },
  ],
  [
    'nobody’s name',
    { ...good, email: '' },
    '?code=1&state=STATE',
    { problem: expect.stringContaining('Claim') },
  ],
  ['an old token', { ...good, exp: -60 }, '?code=1&state=STATE', failed],
  ['a token without end', { ...good, exp: undefined }, '?code=1&state=STATE', failed],
  ['a foreign signature', good, '?code=1&state=STATE', failed, foreign.privateKey],
  ['a token for another client', { ...good, aud: 'https://payroll.example' }, '?code=1&state=STATE', failed],
  [
    'a token of another server',
    { ...good, iss: 'https://elsewhere.example/adfs' },
    '?code=1&state=STATE',
    failed,
  ],
  ['no code', good, '?state=STATE', failed],
  ['no state', good, '?code=1', notYours],
  ['another state', good, '?code=1&state=guessed', notYours],
  [
    'a refusal and a code',
    good,
    '?code=1&error=denied&error_description=Not+today&state=STATE',
    { problem: 'Not today' },
  ],
])('judges a return with %s', async (_case, claims, query, expected, key = own.privateKey) => {
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting(), provideTranslateService(), provideDevice()],
  });
  const store = TestBed.inject(EncryptedStorage);
  store.set(enAppSession.domainUrl, 'https://learn.example/');
  store.set(enAppSession.adfsHostURL, 'https://adfs.example');
  store.set(enAppSession.adfsClientID, 'academy');
  const publicKey = { ...(await exportJWK(own.publicKey)), alg: 'RS256' };
  vi.stubGlobal('fetch', async () => Response.json({ keys: [publicKey] }));

  const service = TestBed.inject(ADFSTokenService);
  const sent = new URL(service.getAuthorizeUrl()).searchParams;
  expect([sent.get('client_id'), sent.get('resource'), sent.get('redirect_uri')]).toEqual([
    'academy',
    home,
    home,
  ]);
  const answer = service.readReturn(`/redirect${query.replace('STATE', sent.get('state')!)}`);

  const now = Math.floor(Date.now() / 1000);
  const token = new SignJWT({ ...claims, exp: claims.exp && now + claims.exp }).setProtectedHeader({
    alg: 'RS256',
  });
  const reply = JSON.stringify({ access_token: await token.sign(key) });
  TestBed.inject(HttpTestingController)
    .match(({ url }) => url.endsWith('/v1/token/sso/adfs'))
    .forEach((request) => request.flush(reply));
  expect(await answer).toEqual(expected);
  // Good for one time.
  expect(await service.readReturn(`/redirect?code=1&state=${sent.get('state')}`)).toEqual(notYours);
});
