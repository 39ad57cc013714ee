import {
  decryptField,
  decryptStored,
  decryptToken,
  encryptField,
  encryptStored,
  encryptToken,
  fieldKey,
} from './ciphers.ts';

const passPhrase = 'k@pelMu@r$1963';
const key = 'HarbourSecretKey';

it('reads what openssl wrote', () => {
  // openssl enc -aes-256-cbc -md md5 -a -A, then base64
  expect(decryptStored('VTJGc2RHVmtYMStSUUdaLzJicndZbDN4eEYwRHVLNGxwYklzVHVMazN4Zz0=', passPhrase)).toBe(
    'Zoë ✓ 1',
  );
  // openssl enc -aes-128-cbc -K key -iv key -a, of "123456789Grüße"
  expect(decryptField('AjClRJQ1jYptzGExhUrljbJlRlDlvvU17ao2BksebAA=', key)).toBe('Grüße');
});

it.each(['', 'true', 'ünïcode ✓', '{"a":"+/&"}'.repeat(5000)])('gives back %.12s', (text) => {
  expect(decryptStored(encryptStored(text, passPhrase), passPhrase)).toBe(text);
  expect(decryptField(encryptField(text, key), key)).toBe(text);
});

it('makes tokens that stand in an address as they are, each another', () => {
  const tokens = Array.from({ length: 300 }, (_, id) => encryptToken(String(id % 2), passPhrase));
  expect(new Set(tokens).size).toBe(300);
  expect(tokens.filter((token) => !/^[A-Za-z\d]+=*$/.test(token))).toEqual([]);
  expect(tokens.map((token) => decryptToken(encodeURIComponent(token), passPhrase)).join('')).toBe(
    '01'.repeat(150),
  );
});

it.each(['', '5', 'not base64 %', 'Zm9v', encryptStored('text', 'another')])(
  'finds nothing in "%.20s"',
  (text) => {
    expect(decryptStored(text, passPhrase)).toBeUndefined();
    expect(decryptField(text, key)).toBeUndefined();
  },
);

it('fills a short secret up to the 16 characters of a key', () => {
  expect(fieldKey('short', 'abcdefghijklmn')).toBe('shortabcdefghijk');
  expect(fieldKey('a secret that is long', 'part')).toBe('a secret that is');
});
