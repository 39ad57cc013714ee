import { inject, Service } from '@angular/core';
import { Biometrics } from '../../device';
import { enAppSession } from '../appsessionobjects/enappsession';
import { EncryptedStorage } from '../encryptedstorage/encryptedstorage';

/** Whether the phone knows its owner by finger or face. */
@Service()
export class Fingerprint {
  private readonly biometrics = inject(Biometrics);
  private readonly store = inject(EncryptedStorage);

  /** Rejects with false where there is none. */
  async isfingerprintAvailable(): Promise<true> {
    try {
      await this.biometrics.available();
    } catch {
      throw false;
    }
    return true;
  }

  /** Resolves and rejects with texts that callers compare. */
  async loginbyfingerprint(): Promise<string> {
    await this.isfingerprintAvailable().catch(() => {
      throw 'Fingerprint or Face Auth is not available';
    });
    const prompt = {
      title: 'Biometric Authentication',
      description: 'Please authenticate',
      fallback: 'Use Backup',
    };
    await this.biometrics.verify(prompt).catch(() => {
      throw 'Fingerprint/Face was not successfully verified';
    });
    return 'Fingerprint/Face was successfully verified';
  }

  /** The organisation may make use of it. Whoever switched it off in the profile has it off until it is offered anew. */
  async offer(isWanted: boolean): Promise<void> {
    const isOffered = isWanted && (await this.isfingerprintAvailable().catch(() => false));
    const isRefused =
      this.store.read(enAppSession.IsAutoLoginbyfingerprintAvailable) === true &&
      this.store.read(enAppSession.IsAutoLoginbyfingerprintAllow) === false;
    this.store.set(enAppSession.IsAutoLoginbyfingerprintAvailable, isOffered);
    this.store.set(enAppSession.IsAutoLoginbyfingerprintAllow, isOffered && !isRefused);
  }
}
