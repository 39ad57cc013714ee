import {
  Component,
  effect,
  ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  untracked,
  viewChild,
} from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AppBaseComponent } from '../../appbase';
import { MultilingualModule } from '../../appservices/multilingual';
import { Helpers } from '../../helpers';
import { Icon } from '../../icon';
import { addressHolds } from '../../pagekind';
import { PaymentService } from './payment';
import { type Id, sameId } from '../courses/course';
import { CourseWay } from '../path/courseway';

/** What can be bought. */
export interface CartItem {
  readonly id: Id;
  readonly name?: string;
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
  /** The learner has put it into the cart and stays. */
  readonly added = output();

  private readonly _payment = inject(PaymentService);
  private readonly way = inject(CourseWay);
  private readonly addToCartPopupVorode =
    viewChild.required<ElementRef<HTMLDialogElement>>('addToCartPopupVorode');
  protected readonly isInCart = linkedSignal<CartItem, boolean>({
    source: this.item,
    computation: ({ id, AddToCart }, last) =>
      AddToCart === undefined && last && sameId(id, last.source.id) ? last.value : AddToCart === 'ViewCart',
  });

  constructor() {
    super();
    effect(() => {
      const { id } = this.item();
      if (!this.way.isSignedIn) untracked(() => void this.chkItemInShoppingCart(id));
    });
  }

  protected async addToCart(): Promise<void> {
    const { _commonService, _modalService } = this._base;
    Helpers.setLoading(true);
    try {
      await this._payment.getOrderID(this.item().id, this.kind(), this._base.domainId);
      _commonService.eventParam('reset addtocart count');
      this.isInCart.set(true);
      this.addToCartPopupVorode().nativeElement.showModal();
    } catch {
      _modalService.error('unable to add to Card');
    } finally {
      Helpers.setLoading(false);
    }
  }

  protected viewCart(): void {
    const path = addressHolds('listcatalogue') ? ['approot', 'shoppingcart'] : ['/shoppingcart'];
    void this._base._navigation.navigate(path);
  }

  protected redirecttobuynow(): void {
    this.leave('PROCEEDTOBUY', '/paymentgateway');
  }

  protected redirecttoaddtocard(): void {
    this.leave('ADDTOCART', '/paymentcheckout');
  }

  private leave(action: string, page: string): void {
    this._base.log('COURSEDETAILS', 'COURSEDETAILS', 'NAVIGATEBUTTONCLICKED', 'USERCLICKEDNAVIGATE', action);
    void this._base._navigation.navigate([page]);
  }

  /** A visitor's cart belongs to the browser. */
  private async chkItemInShoppingCart(itemId: Id): Promise<void> {
    const orders = await firstValueFrom(this._payment.getOrderlist(this._base.domainId)).catch(() => []);
    const cart = orders.find(({ orderStatus }) => orderStatus !== 'Success');
    if (cart?.orderObjects?.some(({ objectID }) => sameId(objectID, itemId))) this.isInCart.set(true);
  }
}
