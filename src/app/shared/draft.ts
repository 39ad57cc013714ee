import {
  computed,
  effect,
  inject,
  linkedSignal,
  Service,
  type Signal,
  signal,
  type WritableSignal,
} from '@angular/core';
import { kept } from '../appsessionobjects/kept';

/** What is typed into a form, until it was sent. */
export interface Draft<T> {
  /** The form's model. */
  readonly text: WritableSignal<T>;
  /** It is on its way: nothing can be added to it. */
  readonly isSending: Signal<boolean>;
  /** Sends it, once at a time. The text goes when `work` says that it was taken, wherever the learner is by then. */
  send(work: (text: T) => Promise<boolean>): Promise<void>;
}

/**
 * Keeps the text of a form: it is there again when the learner comes back, until the sign-out. All forms of one name
 * share it, so that what arrives late is gone from the next one too. Without a name nothing is kept.
 *
 *     reply = draft(() => `reply ${this.ticketId}`, () => ({ description: '' }));
 *     form = form(this.reply.text, …);
 *
 *     <div style="display: contents" [inert]="reply.isSending()">fields</div>
 */
export function draft<T extends object>(name: () => string, nothing: () => T): Draft<T> {
  const drafts = inject(Drafts);
  drafts.read();
  const blank = computed(nothing);
  const stored = computed(() => drafts.texts()[name()]);
  const text = linkedSignal(() => ({ ...blank(), ...JSON.parse(stored() ?? '{}') }) as T, {
    equal: (one, other) => JSON.stringify(one) === JSON.stringify(other),
  });
  effect(() => {
    const typed = JSON.stringify(text());
    drafts.write(name(), typed === JSON.stringify(blank()) ? undefined : typed);
  });
  return {
    text,
    isSending: computed(() => drafts.sending().includes(name())),
    send: (work) => drafts.send(name(), () => work(text())),
  };
}

@Service()
class Drafts {
  /** By the name of the form, as JSON. */
  readonly texts = signal<Readonly<Record<string, string | undefined>>>({});
  readonly sending = signal<readonly string[]>([]);

  /** A sign-out has emptied the storage, another tab may have filled it. */
  read(): void {
    this.texts.set(JSON.parse(kept.get('drafts') ?? '{}'));
  }

  write(name: string, text: string | undefined): void {
    if (!name || this.texts()[name] === text) return;
    this.read();
    this.texts.update((texts) => ({ ...texts, [name]: text }));
    kept.set('drafts', JSON.stringify(this.texts()));
  }

  async send(name: string, work: () => Promise<boolean>): Promise<void> {
    if (this.sending().includes(name)) return;
    this.sending.update((names) => [...names, name]);
    try {
      if (await work()) this.write(name, undefined);
    } finally {
      this.sending.update((names) => names.filter((one) => one !== name));
    }
  }
}
