import { afterNextRender, Component, computed, inject, input, output, signal } from '@angular/core';
import { type FieldTree, form, validate } from '@angular/forms/signals';
import { TranslateService } from '@ngx-translate/core';
import { AppBase } from '../../../appbase';
import { MultilingualModule } from '../../../appservices/multilingual';
import { Icon } from '../../../icon';
import type { SettingKey } from '../../../model/settingkey';
import { mistake, SignalField } from '../../../shared/field/signalfield';
import { fitsPattern } from '../../fitspattern';

export interface ChosenPassword {
  readonly password: string;
  /** The one that holds until now; empty unless the form asks for it. */
  readonly old: string;
}

/** Takes the new password, twice, and where that is wanted the old one. */
@Component({
  selector: 'app-new-password-form',
  host: { style: 'display: contents' },
  templateUrl: './newpasswordform.html',
  imports: [Icon, MultilingualModule, SignalField],
})
export class NewPasswordForm {
  private readonly _base = inject(AppBase);
  private readonly _translate = inject(TranslateService);

  readonly busy = input.required<boolean>();
  readonly asksForOld = input(false);
  /** Accounts that are known by their fields have short passwords, whatever the tenant's rule. */
  readonly isShort = input(false);
  /** For a new account, the tenant's settings have other words. */
  readonly isSignUp = input(false);
  /** The new password; it follows the tenant's rule. */
  readonly chosen = output<ChosenPassword>();
  /** The two entries were sent, and were not the same. */
  readonly differed = output();
  readonly cancelled = output();

  protected readonly isMPIN = this.options('rbtIsMPIN')[0] === 'Yes';
  /** The tenant's rule in words, or as translation keys. */
  protected readonly Message = computed(() => {
    const [policy] = this.isSignUp() ? this.options('txtPasswordPolicy') : [];
    const keys = this.options('chkPasswordPolicy');
    return policy ?? (keys.includes('NA') ? [] : keys);
  });

  protected readonly form = form(
    signal({ old: '', password: '', repeated: '' }),
    (path) => {
      validate(path.old, ({ value }) =>
        mistake(this.asksForOld() && !value() ? 'OLDPASSWORDREQUIRED' : undefined),
      );
      validate(path.password, () => mistake(this.weakness()));
      validate(path.repeated, () => mistake(this.difference()));
    },
    {
      submission: {
        action: async () => this.changePassword(),
        onInvalid: () => {
          // What was wrong with the last one has been read.
          this._base._alertService.dismiss();
          if (this.difference()) this.differed.emit();
        },
      },
    },
  );
  protected readonly fields = [
    {
      id: 'currentPWD',
      caption: 'OLDPASSWORD',
      mpin: 'OLDMPIN',
      control: this.form.old,
      isShown: signal(false),
    },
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
    afterNextRender(() => (this.asksForOld() ? this.form.old : this.form.password)().focusBoundControl());
  }

  private options(key: SettingKey): string[] {
    const chosen = this._base._appSessionObject.domainSetting(key);
    return chosen.map(({ SwitchValue }) => SwitchValue).filter(Boolean);
  }

  /** The sign-in takes no blanks around a password, so none may become part of one. */
  private typed(): string[] {
    const { password, repeated } = this.form().value();
    return [password.trim(), repeated.trim()];
  }

  private weakness(): string | undefined {
    const [password] = this.typed();
    if (!password) return 'PASSWORDREQUIRED';
    if (this.isShort()) return password.length > 6 ? 'TOOLONG' : undefined;
    if (fitsPattern(password, this.options('txtPasswordValidator')[0] ?? '')) return undefined;
    const text = (key: string, values = {}) => String(this._translate.instant(key, values));
    return this.isMPIN ? text('Invalid', { name: text('NEWMPIN') }) : 'PASSWORDWEAK';
  }

  private difference(): string | undefined {
    const [password, repeated] = this.typed();
    if (this.weakness() || password === repeated) return undefined;
    if (!this.isMPIN) return 'PASSWORD_NOTMATCHED';
    if (!this.isSignUp()) return 'MPIN_NOTMATCHED';
    return repeated.length < 4 ? 'PLEASEENTER4DIGITPIN' : 'FOURDIGITPINDOESNOTMATCH';
  }

  private changePassword(): void {
    if (!this.busy()) this.chosen.emit({ password: this.typed()[0], old: this.form.old().value().trim() });
  }

  /** A phone's keyboard may offer more than digits. */
  protected numberMobile(control: FieldTree<string>): void {
    if (this.isMPIN && this._base._commonService.isMobile())
      control().value.update((typed) => typed.replace(/\D/g, ''));
  }
}
