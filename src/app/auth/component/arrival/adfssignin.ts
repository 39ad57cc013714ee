import { type DestroyRef, inject, Service } from '@angular/core';
import { ADFSTokenService } from '../../adfstokenservice';
import { FirstPage } from '../signin/firstpage';
import { NamedSignIn, type Place } from '../signin/namedsignin';

/** Signs in whom the organisation's ADFS server sends back. */
@Service()
export class AdfsSignIn {
  private readonly _aDFSTokenService = inject(ADFSTokenService);
  private readonly firstPage = inject(FirstPage);
  private readonly named = inject(NamedSignIn);

  /** Gives what is in the way. */
  async signIn(
    returnAddress: string,
    page: { readonly place: Place; readonly form: DestroyRef },
    onward = () => this.firstPage.redirectToModule(),
  ): Promise<string | undefined> {
    const answer = await this._aDFSTokenService.readReturn(returnAddress);
    return 'problem' in answer
      ? this.named.refuse(answer.problem, { place: { ...page.place, step: 'readCodeAndAuth' } })
      : this.named.signInLMS(answer.userCode, { ...page, onward });
  }
}
