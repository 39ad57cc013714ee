import { Component, inject, input, type OnInit, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { AppBaseComponent } from '../../../appbase';
import { MultiLingualService, MultilingualModule } from '../../../appservices/multilingual';
import { MultiTenancy, UnknownTenant } from '../../../appservices/multitenancy';
import { Icon } from '../../../icon';
import { Maker } from '../../../maker';
import { arrivalAddress } from '../../../pagescripts/arrival';
import { Obstacle } from '../../../start/problem';
import { Door } from '../door/door';
import { FirstPage } from '../signin/firstpage';
import { NamedSignIn, type Place } from '../signin/namedsignin';
import { textOf } from '../signin/replies';

/** What the pages share on which somebody arrives with a proof from another system: progress, or what went wrong. */
@Component({
  selector: 'app-arrival',
  imports: [Door, Icon, Maker, MultilingualModule, RouterLink],
  templateUrl: './arrival.html',
})
export class Arrival extends AppBaseComponent implements OnInit {
  private readonly _multiLingual = inject(MultiLingualService);
  private readonly _multiTenancy = inject(MultiTenancy);
  private readonly firstPage = inject(FirstPage);
  private readonly named = inject(NamedSignIn);
  private readonly obstacle = inject(Obstacle);

  /** Signs in and leads on. Gives what is in the way, as a text or its translation key. */
  readonly attempt = input.required<() => Promise<string | undefined>>();
  readonly place = input.required<Place>();
  readonly text = input('SINGLESIGNONINPROGRESS');
  /** Names the button that tries again, if there is one. */
  readonly canRetry = input('');
  /** The page asks the learner something: its own content shows. */
  readonly isAsking = input(false);
  readonly wayOut = input('/login');
  /** The application leaves the tenant to this page. */
  readonly loadsTenant = input(false);
  protected readonly problem = signal('');
  protected readonly isPoweredByAmbrelInfo = signal(false);

  async ngOnInit(): Promise<void> {
    const { _appSessionObject, _commonService } = this._base;
    try {
      if (this.loadsTenant()) {
        await this._multiTenancy.initMultiTenancy(this._multiTenancy.domainName);
        await this._multiLingual.initLanguage();
      }
    } catch (failure) {
      return this.obstacle.kind.set(failure instanceof UnknownTenant ? 'unknown' : 'offline');
    }
    await _commonService.isAppInitialized();
    const credit = await _appSessionObject.settingValue('rbtPoweredByAmbrelInfo');
    this.isPoweredByAmbrelInfo.set(credit.toLowerCase() !== 'no');
    _commonService.showMainUI(true);
    // Loaded anew: the proof is used up, and has signed the learner in.
    const hasProof = /[/?]./.test(arrivalAddress().slice(1));
    if (!hasProof && _appSessionObject.isSignedIn()) await this.firstPage.redirectToModule();
    else await this.run();
  }

  async run(attempt = this.attempt()): Promise<void> {
    this.problem.set('');
    const problem = await attempt().catch((failure: unknown) =>
      this.named.refuse('TECHNICALISSUE', { place: this.place() }, textOf(failure)),
    );
    this.problem.set(problem ?? '');
  }
}
