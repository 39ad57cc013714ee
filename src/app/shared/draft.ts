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
import { decryptStored, encryptStored } from '../../wire/ciphers';
import { AppBase } from '../appbase';
import { LastWork } from '../appservices/lastwork';
import { enAppSession } from '../appsessionobjects/enappsession';
import { kept } from '../appsessionobjects/kept';
import { olderPassPhrase, sealOf } from '../appsessionobjects/typedtexts';

/** What is typed into a form, until it was sent. */
export interface Draft<T> {
  /** The form's model. */
  readonly text: WritableSignal<T>;
  /** Goes along with it, and lasts as long as the page: no browser gives a file twice. */
  readonly file: WritableSignal<File | undefined>;
  /** It is on its way: nothing can be added to it. */
  readonly isSending: Signal<boolean>;
  /** Sends it, once at a time. The text goes when `work` says that it was taken, wherever the learner is by then. */
  send(work: (text: T) => Promise<boolean>): Promise<void>;
}

/**
 * Keeps the text of a form: it is there again when the learner comes back, also after the session has ended without
 * her. All forms of one name share it, so that what arrives late is gone from the next one too. Without a name nothing
 * is kept.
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
    get file() {
      return drafts.fileOf(name());
    },
    isSending: computed(() => drafts.sending().includes(name())),
    send: (work) => drafts.send(name(), () => work(text())),
  };
}

type Texts = Readonly<Record<string, string | undefined>>;

/** What one learner has typed into all forms. */
@Service()
export class Drafts {
  private readonly base = inject(AppBase);
  private readonly lastWork = inject(LastWork);
  /** By the name of the form, as JSON. */
  readonly texts = signal<Texts>({});
  readonly sending = signal<readonly string[]>([]);
  private readonly files = new Map<string, WritableSignal<File | undefined>>();
  /** Organisation and number: a user code may change. */
  private readonly account = signal('');
  private readonly password = signal('');
  private readonly seal = computed(() => sealOf(this.account(), this.password()));

  /** Somebody else may have signed in, and another tab may have written. */
  read(): void {
    this.account.set(`${this.base.domainId}/${this.base.session(enAppSession.UserAccountID)}`);
    this.password.set(this.base.session(enAppSession.UserPassWord));
    this.texts.set(this.stored());
    this.takeOver();
  }

  /** What the version before has kept. */
  private takeOver(): void {
    const { UCMMCode, UserAccountID, UserCode, UserPassWord } = enAppSession;
    const place = `typedTexts/${this.base.domainId}/${this.base.session(UserCode)}` as const;
    const secrets = [UserPassWord, UserAccountID, UCMMCode].map((key) => this.base.session(key));
    const sealed = kept.get(place);
    const texts = sealed && decryptStored(sealed, olderPassPhrase(place, secrets));
    if (!texts) return;
    this.save({ ...(JSON.parse(texts) as Texts), ...this.texts() });
    kept.remove(place);
  }

  /** Gives the session its new password, which opens the texts from now on. */
  changePassword(password: string): void {
    this.read();
    const texts = this.texts();
    this.save({});
    this.base._encryptedStorage.set(enAppSession.UserPassWord, password);
    this.read();
    this.save(texts);
  }

  private stored(): Texts {
    const { place, passPhrase } = this.seal();
    const sealed = kept.get(place);
    return JSON.parse((sealed && decryptStored(sealed, passPhrase)) || '{}') as Texts;
  }

  fileOf(name: string): WritableSignal<File | undefined> {
    const key = `${this.account()} ${name}`;
    const file = this.files.get(key) ?? signal<File | undefined>(undefined);
    this.files.set(key, file);
    return file;
  }

  write(name: string, text: string | undefined): void {
    if (!name || this.texts()[name] === text) return;
    this.save({ ...this.stored(), [name]: text });
  }

  private save(texts: Texts): void {
    this.texts.set(texts);
    const all = JSON.stringify(texts);
    const { place, passPhrase } = this.seal();
    if (all === '{}') kept.remove(place);
    else kept.set(place, encryptStored(all, passPhrase));
  }

  async send(name: string, work: () => Promise<boolean>): Promise<void> {
    if (this.sending().includes(name)) return;
    this.sending.update((names) => [...names, name]);
    const sent = work();
    this.lastWork.add(sent);
    try {
      if (!(await sent)) return;
      this.write(name, undefined);
      this.fileOf(name).set(undefined);
    } finally {
      this.sending.update((names) => names.filter((one) => one !== name));
    }
  }
}
