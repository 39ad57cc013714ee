import {
  afterNextRender,
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  output,
  signal,
  viewChildren,
} from '@angular/core';
import { MultilingualModule } from '../../../appservices/multilingual';
import { CommonService } from '../../../common/common';
import { Icon } from '../../../icon';
import { fitsPattern } from '../../fitspattern';
import { PasswordRecovery } from './passwordrecovery';

/** Takes the new password, twice. */
@Component({
  selector: 'app-new-password-form',
  host: { style: 'display: contents' },
  templateUrl: './newpasswordform.html',
  imports: [Icon, MultilingualModule],
})
export class NewPasswordForm {
  private readonly _commonService = inject(CommonService);
  private readonly recovery = inject(PasswordRecovery);

  readonly isMPIN = input.required<boolean>();
  /** The tenant's password rule: a pattern, and in words as translation keys. */
  readonly passpatt = input.required<string>();
  readonly Message = input.required<readonly string[]>();
  readonly busy = input.required<boolean>();
  /** The new password; it follows the rule. */
  readonly chosen = output<string>();
  readonly cancelled = output();

  protected readonly submitted = signal(false);
  protected readonly fields = [
    {
      id: 'new',
      caption: 'NEWPASSWORD',
      mpin: 'NEWMPIN',
      value: signal(''),
      isShown: signal(false),
      mistake: computed(() => this.weakness()),
    },
    {
      id: 'confirm',
      caption: 'REPEATPASSWORD',
      mpin: 'REPEATMPIN',
      value: signal(''),
      isShown: signal(false),
      mistake: computed(() => this.difference()),
    },
  ] as const;
  private readonly inputs = viewChildren<ElementRef<HTMLInputElement>>('text');

  constructor() {
    // The field for the one-time password is gone, and the keyboard's focus with it.
    afterNextRender(() => this.inputs()[0].nativeElement.focus());
  }

  /** The sign-in takes no blanks around a password, so none may become part of one. */
  private typed(): string[] {
    return this.fields.map(({ value }) => value().trim());
  }

  private weakness(): string | undefined {
    const [password] = this.typed();
    if (!password) return 'PASSWORDREQUIRED';
    return fitsPattern(password, this.passpatt()) ? undefined : 'PASSWORDWEAK';
  }

  private difference(): string | undefined {
    const [password, repeated] = this.typed();
    if (this.weakness() || password === repeated) return undefined;
    return this.isMPIN() ? 'MPIN_NOTMATCHED' : 'PASSWORD_NOTMATCHED';
  }

  protected changePassword(): void {
    if (this.busy()) return;
    this.submitted.set(true);
    if (this.difference()) this.recovery.logDifferent();
    const wrong = this.fields.findIndex(({ mistake }) => mistake());
    if (wrong >= 0) return this.inputs()[wrong].nativeElement.focus();
    this.chosen.emit(this.typed()[0]);
  }

  /** A phone's keyboard may offer more than digits. */
  protected numberMobile(field: HTMLInputElement): string {
    if (this.isMPIN() && this._commonService.isMobile()) field.value = field.value.replace(/\D/g, '');
    return field.value;
  }
}
