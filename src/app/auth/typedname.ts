import { Service } from '@angular/core';

/** What a visitor has typed as their name: the next form before the signed-in area offers it again. */
@Service()
export class TypedName {
  text = '';
}
