import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { LogginFieldModule } from './logginfield';
import { LoggingService } from './loggingservice';

@Component({
  imports: [LogginFieldModule],
  template: `
    <form id="filter">
      <input id="free" type="checkbox" logginField logginInputType="checkbox" value="false" />
      <input id="text" logginField logginInputType="input" />
    </form>
    <input id="loose" logginField logginInputType="input" />
  `,
})
class Filters {}

it('reports a field that is left with another value, once and only inside a form', async () => {
  const reports: object[] = [];
  const logging = { SaveActivityData: (texts: object) => reports.push(texts) };
  TestBed.configureTestingModule({ providers: [{ provide: LoggingService, useValue: logging }] });
  const page = TestBed.createComponent(Filters).nativeElement as HTMLElement;
  const visit = (id: string, value?: string) => {
    const field = page.querySelector<HTMLInputElement>(`#${id}`)!;
    field.dispatchEvent(new FocusEvent('focus'));
    if (value !== undefined) field.value = value;
    field.dispatchEvent(new FocusEvent('blur'));
  };
  visit('free', 'true');
  visit('free');
  visit('text');
  visit('loose', 'new');
  expect(reports).toEqual([
    { Activity: 'checkbox', FormID: 'filter', FieldID: 'free', OldValue: 'false', NewValue: 'true' },
  ]);
});
