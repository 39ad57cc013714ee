import { Component, input, output } from '@angular/core';
import type { FieldTree } from '@angular/forms/signals';
import { MultilingualModule } from '../../../appservices/multilingual';
import { SignalField } from '../../../shared/field/signalfield';

/** Asks whose password it is about, and sends that account a one-time password. */
@Component({
  selector: 'app-account-form',
  host: { style: 'display: contents' },
  template: `
    <form class="stack" [formRoot]="name()">
      <p>{{ 'NEWPASSWORDHOWTO' | translate }}</p>
      <app-field [label]="label()">
        <input
          class="input"
          id="login"
          autocomplete="username"
          autocapitalize="none"
          spellcheck="false"
          [formField]="name()"
          [placeholder]="placeholder() | translate"
        />
      </app-field>
      <button class="btn btn--main btn--big btn--wide" [attr.aria-disabled]="!!busy()">
        @if (busy()) {
          <span class="spinner" aria-hidden="true"></span>
        }
        {{ (busy() ? 'SENDING' : 'SENDOTP') | translate }}
      </button>
      <button class="btn btn--quiet" type="button" (click)="cancelled.emit()">
        {{ 'CANCEL' | translate }}
      </button>
    </form>
  `,
  imports: [MultilingualModule, SignalField],
})
export class AccountForm {
  /** The form that is sent. */
  readonly name = input.required<FieldTree<string>>();
  readonly label = input('');
  readonly placeholder = input('');
  readonly busy = input<'sending' | 'checking'>();
  readonly cancelled = output();
}
