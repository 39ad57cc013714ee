import { scrypt } from '@noble/hashes/scrypt.js';
import { toBase64 } from '../../wire/base64';
import type { TypedTextsKey } from './kept';

/**
 * Where the half-written texts of an account lie, and what opens them. Others use this browser too: they must neither read
 * them nor learn who has worked here, and the client's own pass-phrase is known to whoever reads its program. What this takes
 * to compute, and the account's number, which only the session knows, keep the password from being guessed by it.
 */
export function sealOf(account: string, password: string): { place: TypedTextsKey; passPhrase: string } {
  const seal = derived(password, account, 48);
  return { place: `typedTexts/${seal.slice(0, 16)}`, passPhrase: seal.slice(16) };
}

/** The pass-phrase of the version before, whose texts lie under the learner's name. */
export const olderPassPhrase = (place: TypedTextsKey, secrets: readonly string[]): string =>
  derived(secrets.join(' '), place, 32);

const derived = (secret: string, salt: string, dkLen: number): string =>
  toBase64(scrypt(secret, salt, { N: 2 ** 14, r: 8, p: 1, dkLen }));
