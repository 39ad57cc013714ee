import { Directive, ElementRef, inject, input, NgModule } from '@angular/core';
import { LoggingService } from './loggingservice';

/** Tells the server of each field that the learner leaves with another value than before. */
@Directive({ selector: '[logginField]', host: { '(focus)': 'remember()', '(blur)': 'report()' } })
export class LogginFieldDirective {
  /** "checkbox", "select" or "input". */
  readonly logginInputType = input('');
  private readonly _loggingService = inject(LoggingService);
  private readonly field = inject<ElementRef<HTMLInputElement | HTMLSelectElement>>(ElementRef).nativeElement;
  private before = '';

  protected remember(): void {
    this.before = this.field.value;
  }

  /** For a check box the value attribute counts: a screen binds it to the box's state. */
  protected report(): void {
    const { form, id, value } = this.field;
    if (!form || value === this.before) return;
    this._loggingService.SaveActivityData({
      Activity: this.logginInputType(),
      FormID: form.id,
      FieldID: id,
      OldValue: this.before,
      NewValue: value,
    });
  }
}

@NgModule({ imports: [LogginFieldDirective], exports: [LogginFieldDirective] })
export class LogginFieldModule {}
