import { Service } from '@angular/core';

/** What a visitor has typed as their name: the next form before the signed-in area offers it again. */
@Service()
export class TypedName {
  text = '';
  /** The one that the sign-in has accepted but that must change: an organisation's own service asks for it. */
  password = '';
}
