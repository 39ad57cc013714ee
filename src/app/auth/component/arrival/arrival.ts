import { Component, computed, inject, input, type OnInit, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { AppBaseComponent } from '../../../appbase';
import { MultilingualModule } from '../../../appservices/multilingual';
import { Icon } from '../../../icon';
import { arrivalAddress } from '../../../pagescripts/arrival';
import { Door } from '../door/door';
import { MakerLine } from '../door/makerline';
import { FirstPage } from '../signin/firstpage';
import { NamedSignIn, type Place } from '../signin/namedsignin';
import { UNREACHABLE } from '../signin/refusal';
import { textOf } from '../signin/replies';

const PASSING = ['TECHNICALISSUE', 'UNABLETOPROCESSREQUEST', UNREACHABLE];

/** What the pages share on which somebody arrives with a proof from another system: progress, or what went wrong. */
@Component({
  selector: 'app-arrival',
  imports: [Door, Icon, MakerLine, MultilingualModule, RouterLink],
  templateUrl: './arrival.html',
})
export class Arrival extends AppBaseComponent implements OnInit {
  private readonly firstPage = inject(FirstPage);
  private readonly named = inject(NamedSignIn);

  /** Signs in and leads on. Gives what is in the way, as a text or its translation key. */
  readonly attempt = input.required<() => Promise<string | undefined>>();
  readonly place = input.required<Place>();
  readonly text = input('SINGLESIGNONINPROGRESS');
  /** Another try helps against any problem, or only against what may be over in a moment. */
  readonly retries = input<'always' | 'passing' | 'never'>('passing');
  /** The page asks the learner something: its own content shows. */
  readonly isAsking = input(false);
  readonly wayOut = input('/login');
  protected readonly problem = signal('');
  protected readonly canRetry = computed(
    () => this.retries() === 'always' || (this.retries() === 'passing' && PASSING.includes(this.problem())),
  );
  /** A link that failed ends nobody's session. */
  protected readonly isSignedIn = signal(false);

  async ngOnInit(): Promise<void> {
    const { _appSessionObject, _commonService } = this._base;
    await _commonService.isAppInitialized();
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
    this.isSignedIn.set(this._base._appSessionObject.isSignedIn());
    this.problem.set(problem ?? '');
  }
}
