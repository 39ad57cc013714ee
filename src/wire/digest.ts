import { md5 } from '@noble/hashes/legacy.js';
import { bytesToHex } from '@noble/hashes/utils.js';
import { bytesOfText } from './base64.ts';

/** The MD5 digest in lower-case hexadecimal digits, the form in which passwords and codes travel. */
export const hexDigest = (text: string): string => bytesToHex(md5(bytesOfText(text)));
