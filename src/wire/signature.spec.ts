import { authorization, bodyDigest, readAuthorization, type Signer } from './signature.ts';

const signer: Signer = {
  userCode: 'meera@harbour.example',
  password: 'Pass:word',
  domainId: '12',
  apiId: 'harbour-id',
  apiSecretKey: 'HarbourSecretKey',
};
const request = {
  method: 'POST',
  timestamp: '1798502400',
  digest: '',
  nonce: '0f1e2d3c-4b5a-6978-8796-a5b4c3d2e1f0',
};
const courses = 'https://learn.example/api/v1/Courses?DomainID=12&search=';

// Expected values: openssl dgst -sha256 -hmac KEY -binary | base64
it.each(['Étude (100%25)', '%C3%89tude%20(100%25)', '%25C3%2589tude%2520(100%2525)'])(
  'signs "%s" alike',
  (search) => {
    expect(authorization(signer, { ...request, address: courses + search })).toBe(
      'meera@harbour.example:12:harbour-id:obeTe3/Ha4u0xR9p2I5WtMoPYZkOczhYbyVg3gSQ+ec=:1798502400::0f1e2d3c-4b5a-6978-8796-a5b4c3d2e1f0',
    );
  },
);

it('signs the call of a launch page without a nonce, its address as it is sent', () => {
  const address = 'https://learn.example/api/v2/Game/Status?DomainID=12&GameID=7%20a';
  const call = { method: 'GET', timestamp: '1798502400', digest: '', address };
  expect(authorization({ ...signer, password: '' }, call)).toBe(
    'meera@harbour.example:12:harbour-id:M/LU603K4MIpK1LvvqtRfi7aNL6fx2hDU2wNKsqxEwg=:1798502400:',
  );
});

it.each(['harbour:meera', 'zoë', 'łukasz.żak', '李小龍', '50%41'])(
  'reads the header of "%s" back, with and without a nonce',
  (userCode) => {
    for (const { nonce } of [request, { nonce: undefined }]) {
      const signed = { ...request, digest: 'QMtVe6prd8mrR9q9+Rq+sw==', nonce, address: courses };
      const header = 'amx ' + authorization({ ...signer, userCode }, signed);
      expect(header).toMatch(/^[ -~]+$/);
      const { digest } = signed;
      const read = readAuthorization(header);
      expect(read).toMatchObject({ userCode, domainId: '12', digest, nonce });
    }
  },
);

// Expected values: openssl dgst -md5 -binary | base64
it.each([
  [{ name: 'Zoë', n: [1, 2] }, 'QMtVe6prd8mrR9q9+Rq+sw=='],
  ['hi', 'uy0c/PWIJ0sMxEax7UxE/Q=='],
  [undefined, ''],
  [null, ''],
  ['', ''],
  [[], ''],
  [0, ''],
  [false, ''],
  [new FormData(), ''],
])('digests %j as "%s"', (body, digest) => expect(bodyDigest(body)).toBe(digest));
