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
import { kept, type StoreKey } from '../appsessionobjects/kept';
import { idle } from '../idle';

/** "true" and "false" come back as truth values, everything else as text; null when nothing readable is kept. */
export type StoredValue = string | boolean | null;

/** The session's values, encrypted in the browser's local storage; and the app's two ciphers. */
@Service()
export class EncryptedStorage {
  private readonly APPID = environment.storePassPhrase;

  /** What `setLater` was given and the storage does not hold yet. */
  private readonly waiting = new Map<string, string>();

  /** What was last written or read. The tenant's settings are long, and asked for all the time. */
  private readonly opened = new Map<string, { readonly cipherText: string; readonly text?: string }>();

  /** Lists and records are written as JSON text by the caller; a missing value becomes the empty text. */
  set(key: StoreKey, value: unknown): void {
    this.waiting.set(String(key), String(value ?? ''));
    this.saveWaiting();
  }

  /**
   * `set` for what the server knows and the first screen needs: the screen does not wait until everything is encrypted.
   * A page that is left before that has to ask again.
   */
  setLater(key: StoreKey, value: unknown): void {
    if (!this.waiting.size) void idle().then(() => this.saveWaiting());
    this.waiting.set(String(key), String(value ?? ''));
  }

  private saveWaiting(): void {
    for (const [name, text] of this.waiting) {
      const cipherText = encryptStored(text, this.APPID);
      this.opened.set(name, { cipherText, text });
      localStorage.setItem(name, cipherText);
    }
    this.waiting.clear();
  }

  /** Never rejects. */
  get(key: StoreKey): Promise<StoredValue> {
    return Promise.resolve(this.read(key));
  }

  /** `get` for those who cannot wait. */
  read(key: StoreKey): StoredValue {
    const name = String(key);
    const text = this.waiting.get(name) ?? this.open(name);
    if (text === undefined) return null;
    return text === 'true' || (text !== 'false' && text);
  }

  /** Whether something is kept here that nobody can read. */
  isDamaged(key: StoreKey): boolean {
    return this.read(key) === null && localStorage.getItem(String(key)) !== null;
  }

  /** Other pages write to the same storage, so only an unchanged cipher text stands for its known text. */
  private open(name: string): string | undefined {
    const cipherText = localStorage.getItem(name);
    if (cipherText === null) return undefined;
    const known = this.opened.get(name);
    if (known?.cipherText === cipherText) return known.text;
    const text = decryptStored(cipherText, this.APPID);
    this.opened.set(name, { cipherText, text });
    return text;
  }

  remove(key: StoreKey): void {
    this.waiting.delete(String(key));
    localStorage.removeItem(String(key));
  }

  /** Clears the local storage, plain values too, of all that does not outlive this: see `kept.ts`. */
  clear(by: 'sign-out' | 'other learner'): void {
    this.saveWaiting();
    this.opened.clear();
    kept.clear(by);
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
