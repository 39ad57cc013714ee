import {
  afterNextRender,
  afterRenderEffect,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  input,
  signal,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '../../icon';

let last = 0;
/** The sending after which a field has taken the focus. */
let focusedFor: Event | undefined;

/**
 * One field of a form: its label, a control of any kind, a hint, and what is wrong with it. The mistake shows once the
 * form was sent, and the first wrong field then takes the focus.
 *
 *     <app-field label="SUBJECT" hint="SUBJECTHINT" [mistake]="subject() ? '' : 'SUBJECTREQUIRED'">
 *       <input #text class="input" [value]="subject()" (input)="subject.set(text.value)" />
 *     </app-field>
 *
 * With signal forms see `SignalField`. Texts are translation keys.
 */
@Component({
  selector: 'app-field',
  imports: [Icon, TranslatePipe],
  template: `
    <label class="field__label" [id]="id + '-label'" [attr.for]="controlId()">{{
      label() | translate
    }}</label>
    <ng-content />
    @if (shown(); as mistake) {
      <span class="field__error" [id]="id + '-error'">
        <app-icon name="failed" />
        {{ mistake | translate }}
      </span>
    }
    @if (hints().length) {
      <span class="field__hint" [id]="id + '-hint'">
        @for (part of hints(); track part) {
          {{ part | translate }}{{ $last ? '' : ', ' }}
        }
      </span>
    }
  `,
  host: { class: 'field' },
})
export class Field {
  readonly label = input.required<string>();
  /** Several are joined by commas. */
  readonly hint = input<string | readonly string[]>('');
  /** Empty when nothing is wrong. */
  readonly mistake = input('');

  /** What a form says is wrong with the control inside. */
  readonly formMistake = signal<() => string | undefined>(() => undefined);

  protected readonly id = `field-${++last}`;
  protected readonly controlId = signal<string | null>(null);
  private readonly isSent = signal(false);
  protected readonly hints = computed(() => [this.hint()].flat().filter(Boolean));
  private readonly wrong = computed(() => this.mistake() || this.formMistake()());
  protected readonly shown = computed(() => this.isSent() && this.wrong());

  constructor() {
    const field = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const controls = () => field.querySelectorAll<HTMLElement>('input, select, textarea');
    const left = new AbortController();
    inject(DestroyRef).onDestroy(() => left.abort());

    afterNextRender(() => {
      const form = field.closest('form');
      if (!form) this.isSent.set(true);
      form?.addEventListener(
        'submit',
        (event) => {
          this.isSent.set(!!this.wrong());
          if (!this.wrong() || focusedFor === event) return;
          focusedFor = event;
          controls()[0]?.focus();
        },
        { signal: left.signal },
      );
    });

    afterRenderEffect(() => {
      const [control, ...others] = controls();
      if (!control) return;
      // Several controls, such as the choices of one question, are a group that the label names.
      const named = others.length ? field : control;
      if (others.length) {
        field.role = 'group';
        field.setAttribute('aria-labelledby', `${this.id}-label`);
      } else this.controlId.set((control.id ||= this.id));
      const notes = [this.shown() && `${this.id}-error`, this.hints().length && `${this.id}-hint`];
      named.setAttribute('aria-describedby', notes.filter(Boolean).join(' '));
      control.setAttribute('aria-invalid', String(!!this.shown()));
    });
  }
}
