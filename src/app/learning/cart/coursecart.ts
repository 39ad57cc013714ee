import {
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { AppBaseComponent } from '../../appbase';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { MultilingualModule } from '../../appservices/multilingual';
import { Helpers } from '../../helpers';
import { Icon } from '../../icon';
import { stillShown } from '../../appservices/openscreen';
import { cartOf, PaymentService } from './payment';
import { PaymentResults } from './paymentresults';
import { type Id, sameId } from '../courses/course';
import { CourseWay } from '../path/courseway';

/** Why there was no payment, where that is certain. A window that closes early may have taken one. */
const REASONS: Readonly<Record<string, string | undefined>> = {
  'unable to create OderID': 'NOTHINGWASPAID',
  'Please disable your pop-up blocker and try again.': 'Please disable your pop-up blocker and try again.',
};

/** What can be bought. */
export interface CartItem {
  readonly id: Id;
  readonly name?: string;
  /** Currency and amount, with " | " between them. */
  readonly price?: string;
  /** "ViewCart" once it is in the learner's cart. Not all lists know that. */
  readonly AddToCart?: string;
}

/** The ways to buy a course or an assessment. */
@Component({
  selector: 'app-coursecart',
  imports: [Icon, MultilingualModule],
  templateUrl: './coursecart.html',
  host: { style: 'display: contents' },
})
export class CourseCart extends AppBaseComponent {
  readonly item = input.required<CartItem>();
  readonly kind = input<'Vorode' | 'Assessment'>('Vorode');
  /** The learner puts it into the cart. */
  readonly added = output();
  /** It may be hers now, or in the cart. */
  readonly changed = output();

  private readonly _payment = inject(PaymentService);
  private readonly results = inject(PaymentResults);
  private readonly way = inject(CourseWay);
  private readonly addToCartPopupVorode =
    viewChild.required<ElementRef<HTMLDialogElement>>('addToCartPopupVorode');
  private readonly isStillShown = stillShown();
  protected readonly isPaying = signal(false);
  /** What it costs, and in which currency. Nobody can pay a price without one. */
  private readonly cost = computed(() => (this.item().price ?? '').split(' | '));
  protected readonly canBuy = computed(() => this.cost().length > 1);
  protected readonly isPaid = computed(() => this.results.isPaid(this.item().id, this.kind()));
  private readonly translate = inject(TranslateService);
  protected readonly isInCart = linkedSignal<CartItem, boolean>({
    source: this.item,
    computation: ({ id, AddToCart }, last) =>
      AddToCart === undefined && last && sameId(id, last.source.id) ? last.value : AddToCart === 'ViewCart',
  });

  constructor() {
    super();
    let wasPaid = false;
    effect(() => {
      // The server knows now: it is hers.
      if (wasPaid && !this.isPaid()) untracked(() => this.changed.emit());
      wasPaid = this.isPaid();
    });
    effect(() => {
      const { id, AddToCart } = this.item();
      if (!this.way.isSignedIn || !AddToCart) untracked(() => void this.chkItemInShoppingCart(id));
    });
  }

  protected async addToCart(): Promise<void> {
    const { _commonService, _modalService } = this._base;
    this.added.emit();
    Helpers.setLoading(true);
    try {
      await this._payment.getOrderID(this.item().id, this.kind(), this._base.domainId);
      _commonService.eventParam('reset addtocart count');
      this.isInCart.set(true);
      if (this.isStillShown()) this.addToCartPopupVorode().nativeElement.showModal();
    } catch {
      _modalService.error(this.translate.instant('unable to add to Card'));
    } finally {
      Helpers.setLoading(false);
    }
  }

  /** Pays for this one thing, whatever else is in the cart. */
  protected async redirecttobuynow(): Promise<void> {
    if (this.isPaying()) return;
    this.isPaying.set(true);
    this.addToCartPopupVorode().nativeElement.close();
    this._base.log(
      'COURSEDETAILS',
      'COURSEDETAILS',
      'NAVIGATEBUTTONCLICKED',
      'USERCLICKEDNAVIGATE',
      'PROCEEDTOBUY',
    );
    const [currency, amount] = [this.cost()[0], this.cost().at(-1) ?? ''];
    const say = (key: string) => this.translate.instant(key);
    try {
      const status = await this._payment.paymentnow(this.item().id, this.kind(), amount, currency);
      if (status === 'Success')
        this._base._modalService.success(say(this.isPaid() ? 'PAYMENTONITSWAY' : 'PAYMENTDONE'));
      else if (status === 'Owned') this._base._modalService.success(say('ALREADYYOURS'));
      else this._base._modalService.error(say(status === 'Aborted' ? 'NOTHINGWASPAID' : 'PAYMENTREFUSED'));
      this._base._commonService.eventParam('reset addtocart count');
      this.changed.emit();
    } catch (reason) {
      this._base._modalService.error(say(REASONS[String(reason)] ?? 'PAYMENTUNCLEAR'));
    } finally {
      this.isPaying.set(false);
      // What was not paid stays in the cart.
      void this.chkItemInShoppingCart(this.item().id);
    }
  }

  /** A cart belongs to the browser. */
  private async chkItemInShoppingCart(itemId: Id): Promise<void> {
    const userCode = this._base.session(enAppSession.UserCode);
    const request = this._payment.getOrderlist(this._base.domainId, userCode);
    const orders = await firstValueFrom(request).catch(() => []);
    if (cartOf(orders)?.orderObjects?.some(({ objectID }) => sameId(objectID, itemId)))
      this.isInCart.set(true);
  }
}
