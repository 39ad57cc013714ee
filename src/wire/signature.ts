import { hmac } from '@noble/hashes/hmac.js';
import { md5 } from '@noble/hashes/legacy.js';
import { sha256 } from '@noble/hashes/sha2.js';
import { bytesOfText, toBase64 } from './base64.ts';
import { percentDecoded } from './escapes.ts';

/** Whom a request is signed for. The password and the secret key are signed with, never sent. */
export interface Signer {
  readonly userCode: string;
  readonly password: string;
  readonly domainId: string;
  readonly apiId: string;
  readonly apiSecretKey: string;
}

export interface SignedRequest {
  /** In upper case. */
  readonly method: string;
  /** Full address with its query. */
  readonly address: string;
  /** Whole seconds since 1970. */
  readonly timestamp: string;
  /** See `bodyDigest`; not part of the signed message. */
  readonly digest: string;
  /** The launch pages send none. Their address is signed as it is sent, everybody else's decoded. */
  readonly nonce?: string;
}

/** The "authorization" header behind its leading "amx ". */
export type AmxAuthorization = string;
/** The same without a nonce. */
export type LaunchPageAuthorization = AmxAuthorization;
/** The "Authorization" header of calls that are not signed. Visitor lists, cart and orders add the user code. */
export type AmxKeyAuthorization = `amx ${string}`;

export function authorization(signer: Signer, request: SignedRequest): AmxAuthorization {
  const { userCode, password, domainId, apiId, apiSecretKey } = signer;
  const { method, timestamp, digest, nonce } = request;
  const address = nonce === undefined ? request.address : decoded(request.address);
  const canonical = encodeURIComponent(address).toLowerCase();
  const message = [userCode, password, domainId, apiId, method, canonical, timestamp, nonce].join('');
  const fields = [
    inAscii(userCode),
    domainId,
    apiId,
    textSignature(message, apiSecretKey),
    timestamp,
    digest,
  ];
  return (nonce === undefined ? fields : [...fields, nonce]).join(':');
}

/** Nothing else comes through browsers and their service workers as it was sent. */
const inAscii = (userCode: string): string =>
  /[^ -$&-~]/.test(userCode) ? encodeURIComponent(userCode) : userCode;

export const textSignature = (text: string, secret: string): string =>
  toBase64(hmac(sha256, bytesOfText(secret), bytesOfText(text)));

export function keyAuthorization(
  apiId: string,
  apiSecretKey: string,
  ...userCode: readonly string[]
): AmxKeyAuthorization {
  return `amx ${[toBase64(apiId), toBase64(apiSecretKey), ...userCode.map(inAscii)].join(':')}`;
}

/** What a header says, for the end that checks it. A user code may itself hold ":". */
export function readAuthorization(header: string) {
  const fields = header.replace(/^amx /, '').split(':');
  const nonce = /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/.test(fields.at(-1) ?? '')
    ? fields.pop()
    : undefined;
  const [domainId = '', apiId = '', signature = '', timestamp = '', digest = ''] = fields.splice(-5);
  return { userCode: percentDecoded(fields.join(':')), domainId, apiId, signature, timestamp, digest, nonce };
}

/** MD5 of the JSON text that is sent; empty for form data and for bodies without content. */
export function bodyDigest(body: unknown): string {
  if (!body || body instanceof FormData || String(body) === '') return '';
  return textDigest(JSON.stringify(body));
}

export const textDigest = (text: string): string => toBase64(md5(bytesOfText(text)));

/**
 * Callers encode their parts once, twice or not at all; all three sign the same. What cannot be decoded the second time
 * holds a "%" that the learner typed.
 */
const decoded = (address: string): string => percentDecoded(decodeURIComponent(address));
