import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { form, required } from '@angular/forms/signals';
import { provideTranslateService } from '@ngx-translate/core';
import { SignalField } from './signalfield';

@Component({
  imports: [SignalField],
  template: `<form [formRoot]="ticket">
    <app-field label="Ticket" [mistake]="number() ? '' : 'Number missing'">
      <input #text id="number" [value]="number()" (input)="number.set(text.value)" />
    </app-field>
    <app-field label="Subject" hint="In a few words"
      ><input id="subject" [formField]="ticket.subject"
    /></app-field>
    <app-field label="Urgent"
      ><input type="radio" name="urgent" /><input type="radio" name="urgent"
    /></app-field>
  </form>`,
})
class Screen {
  readonly number = signal('7');
  readonly ticket = form(signal({ subject: '' }), ({ subject }) =>
    required(subject, { message: 'Subject missing' }),
  );
}

it('says what is wrong once the form is sent, and leads to the first mistake', async () => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const fixture = TestBed.createComponent(Screen);
  const page = fixture.nativeElement as HTMLElement;
  document.body.append(page);
  await fixture.whenStable();
  const control = (id: string) => page.querySelector<HTMLInputElement>(`#${id}`)!;
  /** What a screen reader says with the control. */
  const said = (element: Element) => {
    const notes = element.getAttribute('aria-describedby')?.split(' ') ?? [];
    return notes.map((id) => document.getElementById(id)?.textContent.trim()).join(' ');
  };
  const send = async () => {
    await fixture.whenStable();
    page.querySelector('form')!.requestSubmit();
    await fixture.whenStable();
  };

  expect(control('subject').labels![0].textContent).toBe('Subject');
  expect(page.querySelector('[role=group]')?.getAttribute('aria-labelledby')).toBeTruthy();
  expect(said(control('subject'))).toBe('In a few words');
  await send();
  expect(said(control('subject'))).toBe('Subject missing In a few words');
  expect(document.activeElement).toBe(control('subject'));

  fixture.componentInstance.number.set('');
  await send();
  expect(document.activeElement).toBe(control('number'));
  fixture.componentInstance.ticket.subject().value.set('No sound');
  fixture.componentInstance.number.set('8');
  await fixture.whenStable();
  expect(['number', 'subject'].map((id) => said(control(id)))).toEqual(['', 'In a few words']);
});
