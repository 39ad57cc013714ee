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
import { scrypt } from '@noble/hashes/scrypt.js';
import { toBase64 } from '../../wire/base64';
import { decryptStored, encryptStored } from '../../wire/ciphers';
import { AppBase } from '../appbase';
import { LastWork } from '../appservices/lastwork';
import { enAppSession } from '../appsessionobjects/enappsession';
import { draftsOf, kept } from '../appsessionobjects/kept';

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
  private readonly place = signal(draftsOf('', ''));
  private readonly secret = signal('');
  /**
   * Others use this browser too, and the client's own pass-phrase is known to whoever reads its program. What this takes
   * to compute, and a number that only the session knows, keep the password from being guessed by it.
   */
  private readonly passPhrase = computed(() =>
    toBase64(scrypt(this.secret(), this.place(), { N: 2 ** 14, r: 8, p: 1 })),
  );

  /** Somebody else may have signed in, and another tab may have written. */
  read(): void {
    const { UserAccountID, UserCode, UserPassWord } = enAppSession;
    this.place.set(draftsOf(this.base.domainId, this.base.session(UserCode)));
    // Only what every way in brings along: who came by a link may go on by password.
    const secrets = [UserPassWord, UserAccountID].map((key) => this.base.session(key));
    this.secret.set(secrets.join(' '));
    this.texts.set(this.stored());
    const older = kept.get('drafts');
    if (!older) return;
    this.save({ ...(JSON.parse(older) as Texts), ...this.texts() });
    kept.remove('drafts');
  }

  /** Gives the session its new password, which opens the texts from now on. */
  changePassword(password: string): void {
    this.read();
    const texts = this.texts();
    this.base._encryptedStorage.set(enAppSession.UserPassWord, password);
    this.read();
    this.save(texts);
  }

  private stored(): Texts {
    const sealed = kept.get(this.place());
    // A password that was changed elsewhere opens nothing.
    return JSON.parse((sealed && decryptStored(sealed, this.passPhrase())) || '{}') as Texts;
  }

  fileOf(name: string): WritableSignal<File | undefined> {
    const key = `${this.place()} ${name}`;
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
    if (all === '{}') kept.remove(this.place());
    else kept.set(this.place(), encryptStored(all, this.passPhrase()));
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
