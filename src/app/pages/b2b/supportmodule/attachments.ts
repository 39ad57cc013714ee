import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { bytesOfBase64, textOfBytes } from '../../../../wire/base64';
import { AppBase } from '../../../appbase';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { SupportService } from './supportservice';

const MOST_BYTES = 3_000_000;

/** Takes along what the learner adds to a ticket or a reply. Rejects when it did not arrive. */
@Service({ autoProvided: false })
export class Attachments {
  private readonly _base = inject(AppBase);
  private readonly _supportservices = inject(SupportService);

  /** Where the file is now, the empty text without one. Undefined when it can't go along: the learner reads why. */
  async send(file: File | undefined, types: readonly string[]): Promise<string | undefined> {
    if (!file) return '';
    const mistake = mistakeOf(file, types);
    if (mistake) {
      this._base._alertService.error(mistake);
      return undefined;
    }
    const value = await this.upload('uploadFile', file, file.name);
    return value && this._base._commonService.decryptUrlString(value);
  }

  /** The same for a picture of the screen, given as a data address. */
  async sendScreenshot(picture: string): Promise<string | undefined> {
    const [, type, content] = /^data:([^;]*);base64,(.*)/s.exec(picture) ?? [];
    const image = new Blob([bytesOfBase64(content)], { type });
    const value = await this.upload('canvasImage', image, 'screenshot.jpg');
    const isVeiled = await this._base._appSessionObject.settingValue('rbtEncryptedurlinresponse');
    return value && isVeiled === 'Yes' ? unveiled(value) : value;
  }

  private async upload(field: string, content: Blob, name: string): Promise<string | undefined> {
    const form = new FormData();
    form.set(field, content, name);
    const account = this._base.session(enAppSession.UserAccountID);
    const { Key, Value } = await firstValueFrom(
      this._supportservices.supportFileUploade(this._base.domainId, account, form),
    );
    if (String(Key) !== '0') return Value;
    this._base._modalService.error(Value);
    return undefined;
  }
}

export function mistakeOf({ size, type }: File, types: readonly string[]): string | undefined {
  if (!types.includes(type)) return 'VALIDATIONIMAGETYPESELECT';
  if (size > MOST_BYTES) return 'VALIDATEFILESIZE';
  return size ? undefined : 'FILEISEMPTY';
}

/** Opens an address as far as that goes: a learner can't take the same screenshot again. */
function unveiled(value: string): string {
  try {
    for (let layer = 0; layer < 3; layer++) value = textOfBytes(bytesOfBase64(value));
  } catch {
    // What is left is the address.
  }
  return value;
}
