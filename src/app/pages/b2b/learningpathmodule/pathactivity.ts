import { inject, Service } from '@angular/core';
import { LoggingService } from '../../../appservices/logging/loggingservice';

/** Tells the server which button of the learning paths was pressed. */
@Service()
export class PathActivity {
  private readonly _loggingService = inject(LoggingService);

  record(what: string): void {
    this._loggingService.SaveActivityData({
      Activity: 'Click',
      FormID: 'learningpath',
      FieldID: 'button',
      OldValue: 'Button clicked',
      NewValue: what,
    });
  }
}
