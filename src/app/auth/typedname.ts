import { Service } from '@angular/core';

const NAME = 'typed name';

/** What a visitor has typed as their name: the next form before the signed-in area offers it again, also after a reload. */
@Service()
export class TypedName {
  get text(): string {
    return sessionStorage.getItem(NAME) ?? '';
  }

  set text(name: string) {
    sessionStorage.setItem(NAME, name);
  }

  /** The one that the sign-in has accepted but that must change: an organisation's own service asks for it. */
  password = '';
}
