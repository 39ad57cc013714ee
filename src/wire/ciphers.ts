import { cbc } from '@noble/ciphers/aes.js';
import { md5 } from '@noble/hashes/legacy.js';
import { concatBytes } from '@noble/hashes/utils.js';
import { bytesOfBase64, bytesOfText, textOfBytes, toBase64 } from './base64.ts';
import { randomNumber } from './random.ts';

const marker = bytesOfText('Salted__');
const saltLength = 8;
const fieldPrefixDigits = 9;

/** What the encrypted store keeps of a text. */
export type StorageCipherText = string;
/** An identifier as it stands in an address. Base64 of a Base64 text never holds "+" or "/", so it needs no escapes. */
export type RouteToken = StorageCipherText;
/** One field of a request or reply, under a key of 16 characters that both ends know. */
export type FieldCipherText = string;

/** It can be read by `openssl enc -d -aes-256-cbc -md md5`. */
export function encryptStored(text: string, passPhrase: string): StorageCipherText {
  const salt = crypto.getRandomValues(new Uint8Array(saltLength));
  const content = passPhraseCipher(passPhrase, salt).encrypt(bytesOfText(text));
  return toBase64(toBase64(concatBytes(marker, salt, content)));
}

/** The text, or undefined when it was not written under this pass-phrase. */
export function decryptStored(cipherText: StorageCipherText, passPhrase: string): string | undefined {
  return readable(() => {
    const sealed = bytesOfBase64(atob(cipherText));
    const start = marker.length + saltLength;
    return textOfBytes(
      passPhraseCipher(passPhrase, sealed.slice(marker.length, start)).decrypt(sealed.slice(start)),
    );
  });
}

export const encryptToken: (id: string, passPhrase: string) => RouteToken = encryptStored;

/** Takes the token as it is or percent-encoded. */
export function decryptToken(token: RouteToken, passPhrase: string): string | undefined {
  const plain = readable(() => decodeURIComponent(token));
  return plain === undefined ? undefined : decryptStored(plain, passPhrase);
}

export function encryptField(text: string, key: string): FieldCipherText {
  return toBase64(fieldCipher(key).encrypt(bytesOfText(randomNumber(fieldPrefixDigits) + text)));
}

/** The field's text, or undefined when it was not written under this key. */
export function decryptField(cipherText: FieldCipherText, key: string): string | undefined {
  return readable(() =>
    textOfBytes(fieldCipher(key).decrypt(bytesOfBase64(cipherText))).slice(fieldPrefixDigits),
  );
}

/** The key of a field cipher: a secret, filled up by a part that is built into both ends. */
export const fieldKey = (secret: string, part = ''): string => (secret + part).slice(0, 16);

/** The key of quizzes and saved attempts, made of the part that is built into both ends. */
export const assessmentKey = (part: string): string => fieldKey(part, '_Assessment');

function fieldCipher(key: string) {
  const bytes = bytesOfText(key);
  return cbc(bytes, bytes);
}

function passPhraseCipher(passPhrase: string, salt: Uint8Array) {
  const secret = concatBytes(bytesOfText(passPhrase), salt);
  const first = md5(secret);
  const second = md5(concatBytes(first, secret));
  const third = md5(concatBytes(second, secret));
  return cbc(concatBytes(first, second), third);
}

function readable(read: () => string): string | undefined {
  try {
    return read();
  } catch {
    return undefined;
  }
}
