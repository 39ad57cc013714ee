import { afterNextRender, Component, inject, input, output, signal } from '@angular/core';
import { type FieldTree, form, validate } from '@angular/forms/signals';
import { MultilingualModule } from '../../../appservices/multilingual';
import { CommonService } from '../../../common/common';
import { Icon } from '../../../icon';
import { mistake, SignalField } from '../../../pages/shared/field/signalfield';
import { fitsPattern } from '../../fitspattern';
import { PasswordRecovery } from './passwordrecovery';

/** Takes the new password, twice. */
@Component({
  selector: 'app-new-password-form',
  host: { style: 'display: contents' },
  templateUrl: './newpasswordform.html',
  imports: [Icon, MultilingualModule, SignalField],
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

  protected readonly form = form(
    signal({ password: '', repeated: '' }),
    (path) => {
      validate(path.password, () => mistake(this.weakness()));
      validate(path.repeated, () => mistake(this.difference()));
    },
    {
      submission: {
        action: async () => this.changePassword(),
        onInvalid: () => this.difference() && this.recovery.logDifferent(),
      },
    },
  );
  protected readonly fields = [
    {
      id: 'new',
      caption: 'NEWPASSWORD',
      mpin: 'NEWMPIN',
      control: this.form.password,
      isShown: signal(false),
    },
    {
      id: 'confirm',
      caption: 'REPEATPASSWORD',
      mpin: 'REPEATMPIN',
      control: this.form.repeated,
      isShown: signal(false),
    },
  ] as const;

  constructor() {
    // The field for the one-time password is gone, and the keyboard's focus with it.
    afterNextRender(() => this.form.password().focusBoundControl());
  }

  /** The sign-in takes no blanks around a password, so none may become part of one. */
  private typed(): string[] {
    const { password, repeated } = this.form().value();
    return [password.trim(), repeated.trim()];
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

  private changePassword(): void {
    if (!this.busy()) this.chosen.emit(this.typed()[0]);
  }

  /** A phone's keyboard may offer more than digits. */
  protected numberMobile(control: FieldTree<string>): void {
    if (this.isMPIN() && this._commonService.isMobile())
      control().value.update((typed) => typed.replace(/\D/g, ''));
  }
}
