import { Component, type ElementRef, inject, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { AppBaseComponent } from '../../../appbase';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { withoutServerFolder } from '../../../common/addresses';
import { Icon } from '../../../icon';
import { DialogHead } from '../../../shared/dialoghead';
import { pictureMistake } from './profile';
import { ProfileService } from './profileservice';

const ICONS = './assets/app/media/img/user_icon';
/** The header's own pictures of the learner. */
const HEADER_PICTURES = ['myHeadericon', 'myHeaderInnericon'];

/** The learner's picture, and the dialog in which they change it. */
@Component({
  selector: 'app-profile-picture',
  imports: [DialogHead, Icon, TranslatePipe],
  templateUrl: './profilepicture.html',
  styleUrl: './profilepicture.css',
})
export class ProfilePicture extends AppBaseComponent {
  private readonly _ProfileService = inject(ProfileService);
  private readonly dialog = viewChild.required<ElementRef<HTMLDialogElement>>('dialog');
  private readonly question = viewChild.required<ElementRef<HTMLDialogElement>>('question');

  protected readonly imageUrl = signal(`${ICONS}.png`);
  /** Whether it is the learner's own and can be removed. */
  protected readonly isOwn = signal(false);
  /** The new picture, before it is sent. */
  protected readonly chosen = signal<{ readonly file: File; readonly preview: string } | undefined>(
    undefined,
  );
  protected readonly mistake = signal('');
  protected readonly isBusy = signal(false);

  constructor() {
    super();
    this.displayImage(withoutServerFolder(this._base.session(enAppSession.UserPhoto)));
  }

  protected open(): void {
    this.mistake.set('');
    this.dialog().nativeElement.showModal();
  }

  protected close(): void {
    this.chosen.set(undefined);
    this.dialog().nativeElement.close();
  }

  protected async addProfileImage(chooser: HTMLInputElement): Promise<void> {
    const file = chooser.files?.[0];
    this.mistake.set(pictureMistake(file) ?? '');
    if (file && !this.mistake()) this.chosen.set({ file, preview: await dataAddressOf(file) });
    chooser.value = ''; // so that the same file can be chosen again
  }

  protected async Upload(): Promise<void> {
    const picture = this.chosen();
    if (!picture || this.isBusy()) return;
    const form = new FormData();
    form.set('uploadFile', picture.file, picture.file.name);
    const account = this._base.session(enAppSession.UserAccountID);
    const { _commonService, _modalService } = this._base;
    await this.work('addProfileImage', async () => {
      const request = this._ProfileService.profileImageUpload(form, account, this._base.domainId);
      const { Key, Value } = await firstValueFrom(request);
      this.close();
      if (String(Key) === '0') return _modalService.error(Value);
      this.displayImage(await _commonService.decryptUrlString(Value));
    });
  }

  protected askToRemove(): void {
    this.question().nativeElement.showModal();
  }

  protected async removeUserProfile(): Promise<void> {
    this.question().nativeElement.close();
    const account = this._base.session(enAppSession.UserAccountID);
    await this.work('removeUserProfile', async () => {
      await firstValueFrom(this._ProfileService.removeUserProfile(this._base.domainId, account));
      this.close();
      this.displayImage(`${ICONS}.svg`);
    });
  }

  /** Shows and remembers a picture as the server or the session names it. */
  private displayImage(value: string): void {
    if (!value) return;
    const { _commonService, _encryptedStorage } = this._base;
    // Pictures of the app itself are not on the tenant's server.
    const isOwn = !value.startsWith('./assets/');
    const home = this._base.session(enAppSession.domainUrl);
    const shown = isOwn
      ? _commonService.pathbind(_commonService.getProcessedUrl(home, value), 'commonImages')
      : value;
    this.isOwn.set(isOwn);
    this.imageUrl.set(shown);
    _encryptedStorage.set(enAppSession.UserPhoto, value);
    for (const id of HEADER_PICTURES) document.getElementById(id)?.setAttribute('src', shown);
  }

  private async work(operation: string, task: () => Promise<void>): Promise<void> {
    this.isBusy.set(true);
    try {
      await task();
    } catch (error) {
      const { _globalErrorHandler } = this._base;
      _globalErrorHandler.logError(error, 'User Profile', 'Edit Profile', operation, location.href);
      this.mistake.set('PICTURENOTCHANGED');
    } finally {
      this.isBusy.set(false);
    }
  }
}

const dataAddressOf = (file: File): Promise<string> =>
  new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result));
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(file);
  });
