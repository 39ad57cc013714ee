import {
  afterNextRender,
  Component,
  computed,
  type ElementRef,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { asciiDigits } from '../../../common/texts';
import { MultilingualModule } from '../../../appservices/multilingual';
import { Field } from '../../../shared/field/field';

/** Takes the one-time password that the learner was sent. */
@Component({
  selector: 'app-code-form',
  host: { style: 'display: contents' },
  templateUrl: './codeform.html',
  imports: [Field, MultilingualModule],
})
export class CodeForm {
  readonly busy = input<'sending' | 'checking'>();
  /** Six digits. */
  readonly typed = output<string>();
  /** The learner wants another one. */
  readonly resent = output();
  readonly cancelled = output();

  /** It stays in the field as it is: whoever composes digits there would lose them if it changed meanwhile. */
  protected readonly text = signal('');
  private readonly PlainOTP = computed(() => asciiDigits(this.text()).replace(/\s/g, ''));

  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  constructor() {
    // The button that led here is gone, and the keyboard's focus with it.
    afterNextRender(() => this.field().nativeElement.focus());
  }

  /** Anything else would cost one of the few tries. */
  protected isWhole(): boolean {
    return /^\d{6}$/.test(this.PlainOTP());
  }

  protected submit(): void {
    if (this.isWhole() && !this.busy()) this.typed.emit(this.PlainOTP());
  }

  protected resend(): void {
    if (!this.busy()) this.resent.emit();
  }
}
