import { Component, input, model } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '../../../icon';
import { Field } from '../../../shared/field/field';

/** The field for a file: chosen with a press anywhere on it, or dropped there. */
@Component({
  selector: 'app-filepicker',
  imports: [Field, Icon, TranslatePipe],
  template: `
    <app-field label="ATTACHMENT" [hint]="hint()">
      <span class="attach" [class.attach--full]="file()">
        <app-icon [name]="file() ? 'file' : 'clip'" />
        <bdi>{{ file()?.name ?? ('CHOOSEFILE' | translate) }}</bdi>
        <input #chooser type="file" [accept]="types().join()" (change)="file.set(chooser.files?.[0])" />
        @if (file()) {
          <button
            class="btn btn--icon"
            type="button"
            [attr.aria-label]="'REMOVEFILE' | translate"
            (click)="chooser.value = ''; file.set(undefined)"
          >
            <app-icon name="close" />
          </button>
        }
      </span>
    </app-field>
  `,
  styles: `
    .attach {
      position: relative;
      display: flex;
      align-items: center;
      gap: var(--space-3);
      min-block-size: 48px;
      padding-inline: var(--space-4) var(--space-1);
      border: 1px dashed var(--line-strong);
      border-radius: var(--radius-m);
      color: var(--ink-soft);
      font-size: var(--text-s);
    }
    .attach:has(:focus-visible) {
      outline: 2px solid var(--brand-ink);
    }
    .attach--full {
      border-style: solid;
      color: var(--ink);
    }
    bdi {
      flex: 1;
      min-inline-size: 0;
      padding-block: var(--space-2);
      overflow-wrap: anywhere;
      /* Names in another script keep to the page's edge. */
      text-align: -webkit-match-parent;
      text-align: match-parent;
    }
    input {
      position: absolute;
      inset: 0;
      inline-size: 100%;
      opacity: 0;
      cursor: pointer;
    }
    button {
      position: relative;
    }
  `,
})
export class FilePicker {
  readonly file = model<File>();
  /** Media types that the file dialog offers. */
  readonly types = input.required<readonly string[]>();
  readonly hint = input.required<string>();
}
