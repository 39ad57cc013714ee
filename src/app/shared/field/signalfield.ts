import { Directive, inject } from '@angular/core';
import { FormField, FormRoot } from '@angular/forms/signals';
import { Field } from './field';

/** Shows the first mistake that a signal form finds in a control, in the `app-field` around it. */
@Directive({ selector: '[formField]' })
export class FieldMistake {
  constructor() {
    const control = inject<FormField<unknown>>(FormField, { self: true });
    inject(Field, { optional: true })?.formMistake.set(() => control.state().errors()[0]?.message);
  }
}

/** What a rule of a signal form gives back: the mistake's translation key makes one, nothing makes none. */
export const mistake = (message: string | undefined) => (message ? { kind: message, message } : undefined);

/**
 * For the `imports` of a screen with a signal form. The messages of its rules are translation keys.
 *
 *     ticket = form(signal({ subject: '' }), (ticket) => required(ticket.subject, { message: 'SUBJECTREQUIRED' }),
 *       { submission: { action: () => this.send() } });
 *
 *     <form [formRoot]="ticket">
 *       <app-field label="SUBJECT"><input class="input" [formField]="ticket.subject" /></app-field>
 *       <button class="btn btn--main">{{ 'SEND' | translate }}</button>
 */
export const SignalField = [Field, FieldMistake, FormField, FormRoot] as const;

/** Whoever composes digits in a field would lose them if it changed before the end. */
export const isComposing = (event: Event): boolean => event instanceof InputEvent && event.isComposing;
