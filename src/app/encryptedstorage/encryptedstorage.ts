import { Service } from '@angular/core';
import { environment } from '../../environments/environment';
import {
  decryptField,
  decryptStored,
  decryptToken,
  encryptField,
  encryptStored,
  encryptToken,
} from '../../wire/ciphers';
import { randomNumber } from '../../wire/random';

/** "true" and "false" come back as truth values, everything else as text; null when nothing readable is kept. */
export type StoredValue = string | boolean | null;

/** The session's values, encrypted in the browser's local storage; and the app's two ciphers. */
@Service()
export class EncryptedStorage {
  private readonly APPID = environment.storePassPhrase;

  /** What a full storage did not take. It lasts until the page is left, so that the learner can go on. */
  private readonly unsaved = new Map<string, string>();

  /** Lists and records are written as JSON text by the caller; a missing value becomes the empty text. */
  set(key: string | number, value: unknown): void {
    const name = String(key);
    const cipherText = encryptStored(String(value ?? ''), this.APPID);
    this.unsaved.delete(name);
    try {
      localStorage.setItem(name, cipherText);
    } catch {
      localStorage.removeItem(name);
      this.unsaved.set(name, cipherText);
    }
  }

  /** Never rejects. */
  get(key: string | number): Promise<StoredValue> {
    return Promise.resolve(this.read(key));
  }

  /** `get` for those who cannot wait. */
  read(key: string | number): StoredValue {
    const name = String(key);
    const cipherText = this.unsaved.get(name) ?? localStorage.getItem(name);
    const text = cipherText === null ? undefined : decryptStored(cipherText, this.APPID);
    if (text === undefined) return null;
    return text === 'true' || (text !== 'false' && text);
  }

  remove(key: string | number): void {
    this.unsaved.delete(String(key));
    localStorage.removeItem(String(key));
  }

  /** Empties the whole local storage, other services' plain values too. */
  clear(): void {
    this.unsaved.clear();
    localStorage.clear();
  }

  /** An identifier in the form in which it stands in an address. */
  encrypt(text: string | number): string {
    return encryptToken(String(text), this.APPID);
  }

  /** The identifier; the empty text when the token is damaged. */
  decrypt(token: string): string {
    return decryptToken(token, this.APPID) ?? '';
  }

  /** One field of a request, under a key of 16 characters that the server knows too. */
  clientServerEncrypt(text: string, key: string): string {
    return encryptField(text, key);
  }

  /** The field's text; empty when the key does not fit. */
  clientServerDecrypt(cipherText: string, key: string): string {
    return decryptField(cipherText, key) ?? '';
  }

  getRandom(digits: number): number {
    return randomNumber(digits);
  }
}
