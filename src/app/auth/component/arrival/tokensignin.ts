import { Component, computed, DestroyRef, inject, signal, viewChild } from '@angular/core';
import { form, maxLength, validate } from '@angular/forms/signals';
import { firstValueFrom, of } from 'rxjs';
import { AppBaseComponent } from '../../../appbase';
import { MultilingualModule } from '../../../appservices/multilingual';
import { Icon } from '../../../icon';
import type { TokenClaims } from '../../../model/loginresponse';
import { arrivalAddress } from '../../../pagescripts/arrival';
import { mistake, SignalField } from '../../../shared/field/signalfield';
import { AuthService } from '../../authservice';
import { FirstPage } from '../signin/firstpage';
import { NamedSignIn } from '../signin/namedsignin';
import { Arrival } from './arrival';
import { isComplete, type ReferenceDataRow, registrationOf } from './registration';

const UNKNOWN = 'User Login Failed. Please Check Username and Password.';

/** What only the learner may know; the address is the token's. Distributors ("D") have numbers too. */
const FIELDS = [
  { name: 'FirstName', label: 'FNAME', missing: 'FIRSTANMEISREQUIRED', isNumber: false },
  { name: 'LastName', label: 'LNAME', missing: '', isNumber: false },
  { name: 'ARN', label: 'DISTRIBUTORID', missing: 'DISTRIBUTORIDREUIRED', isNumber: true },
  { name: 'EUIN', label: 'EUIN', missing: 'EUINNOREQUIRED', isNumber: true },
] as const;

/**
 * The organisation's portal sends somebody with a signed token, which the server checks. Who has no account yet gets
 * one from the organisation's records, and is asked for what is missing there.
 */
@Component({
  selector: 'app-auth-jwtsso-token',
  imports: [Arrival, Icon, MultilingualModule, SignalField],
  templateUrl: './tokensignin.html',
})
export class TokenSignIn extends AppBaseComponent {
  private readonly _authService = inject(AuthService);
  private readonly firstPage = inject(FirstPage);
  private readonly life = inject(DestroyRef);
  private readonly named = inject(NamedSignIn);
  private readonly arrival = viewChild.required(Arrival);

  protected readonly place = { module: 'JWT SSO', component: 'jwtssotoken.component', step: 'initialize' };
  protected readonly asked = signal<'EUIN' | 'profile' | undefined>(undefined);
  protected readonly shown = computed(() =>
    FIELDS.filter(({ name, isNumber }) =>
      this.asked() === 'EUIN' ? name === 'EUIN' : !isNumber || this.claims().userType === 'D',
    ),
  );
  /** What was wrong with the last answer, as a translation key. */
  protected readonly problem = signal('');

  private readonly claims = signal<TokenClaims>({
    statusMessage: '',
    emailID: '',
    distributorId: '',
    userType: '',
  });
  private profiles: readonly ReferenceDataRow[] = [];
  private readonly registration = signal(registrationOf({}, ''));
  /** As it was found in the records. */
  private recorded = this.registration();
  protected readonly form = form(
    this.registration,
    (path) => {
      for (const field of FIELDS) {
        validate(path[field.name], ({ value }) => {
          if (!this.shown().includes(field)) return undefined;
          if (!value().trim()) return mistake(field.missing);
          const isTyped = value() !== this.recorded[field.name];
          return mistake(field.isNumber && isTyped && /[^a-zA-Z0-9]/.test(value()) ? 'EUININCORRECT' : '');
        });
        if (field.isNumber) maxLength(path[field.name], 15);
      }
    },
    {
      submission: {
        action: () => {
          this.asked.set(undefined);
          return this.arrival().run(this.goOn);
        },
      },
    },
  );
  /** What follows the learner's answer. */
  private goOn?: () => Promise<string | undefined>;

  protected readonly readTokenAndAuthenticate = async (): Promise<string | undefined> => {
    this.asked.set(undefined);
    const isOffered = await this._base._appSessionObject.settingValue('rbtJWTSSO');
    if (isOffered.toLowerCase() !== 'yes') return 'JWT SSO is not enabled for this domain';
    const value = (name: string) => this._base._commonService.getQueryStringValue(name, arrivalAddress());
    if (value('error')) return value('error_description') || 'UNABLETOPROCESSREQUEST';
    const token = value('token');
    if (!token) return 'TOKENNOTFOUND';

    const request = { token, domainID: this._base.domainId };
    const claims = await firstValueFrom(
      this._authService.sSOLoginInUsingJwtToken(request, ...this.named.keys()),
    );
    if (claims?.statusMessage !== 'success')
      return this.refuse(claims?.statusMessage ?? 'UNABLETOPROCESSREQUEST');
    this.claims.set(claims);
    this.profiles = [];
    this.registration.set(registrationOf({}, this._base.domainId));
    return this.isUserExistInLMS();
  };

  private async isUserExistInLMS(): Promise<string | undefined> {
    const { emailID, distributorId } = this.claims();
    const { EUIN } = this.registration();
    const request = {
      DomainID: this._base.domainId,
      UserCode: emailID,
      Password: '',
      ThirdPartyName: '',
      ARN: distributorId,
      EUIN,
      IsAdvancedLogin: true,
    };
    const reply = await firstValueFrom(this._authService.isUserExistInLMS(request, ...this.named.keys()));
    if (reply?.Message === 'Please Enter EUIN.')
      return this.ask('EUIN', () => this.isUserExistInLMS(), EUIN && 'EUINUNKNOWN');
    if (!reply || reply.Message === UNKNOWN) return this.getIndustriesReferenceData();
    const onward = () => this.firstPage.redirectToModule();
    return this.named.enter(of(reply), { form: this.life, place: this.place, section: 'JWTSIGNIN', onward });
  }

  private async getIndustriesReferenceData(): Promise<string | undefined> {
    // Whoever was just registered is known.
    if (this.profiles.length) return this.refuse('TECHNICALISSUE');
    const { emailID: email, distributorId, userType } = this.claims();
    const request = { email, distributorId, userType, domainID: this._base.domainId };
    const asked = this._authService.getIndustriesReferenceData<ReferenceDataRow>(
      request,
      ...this.named.keys(),
    );
    this.profiles = (await firstValueFrom(asked)) ?? [];
    if (!this.profiles.length) return this.refuse('NOTINRECORDREDIRECTOREGISTRATION');
    const isOpen = this.profiles.length > 1 && userType === 'D';
    return isOpen
      ? this.ask('EUIN', () => this.isEuinExistInReferenceData())
      : this.register(this.profiles[0]);
  }

  private async isEuinExistInReferenceData(): Promise<string | undefined> {
    const { EUIN } = this.registration();
    const { distributorId } = this.claims();
    const [own, ...others] = this.profiles.filter(
      (row) => String(row.EUIN) === EUIN && String(row.Distributor_ID) === String(distributorId),
    );
    if (own && !others.length) return this.register(own);
    return this.ask('EUIN', () => this.isEuinExistInReferenceData(), 'EUINUNKNOWN');
  }

  private async register(profile: ReferenceDataRow): Promise<string | undefined> {
    const record = registrationOf(profile, this._base.domainId);
    this.recorded = { ...record, EmailID: this.claims().emailID };
    this.registration.set(this.recorded);
    return isComplete(this.registration(), this.claims().userType)
      ? this.registerUser()
      : this.ask('profile', () => this.registerUser());
  }

  private async registerUser(): Promise<string | undefined> {
    const request = this._authService.b2cregisterUser(this.registration());
    const answer = await firstValueFrom(request).catch(() => undefined);
    if (answer === 'User added successfully') return this.isUserExistInLMS();
    // What was typed stays for the next try.
    return this.ask('profile', () => this.registerUser(), this.refuse('TECHNICALISSUE'));
  }

  private ask(what: 'EUIN' | 'profile', goOn: () => Promise<string | undefined>, problem = ''): undefined {
    this.asked.set(what);
    this.problem.set(problem);
    this.goOn = goOn;
  }

  private refuse(text: string): string {
    return this.named.refuse(text, { place: this.place, section: 'JWTSIGNIN' });
  }
}
