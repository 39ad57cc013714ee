import { Component, inject, input, type OnInit, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { firstValueFrom } from 'rxjs';
import { keyAuthorization } from '../../../wire/signature';
import * as ApiConstant from '../../api/apiconstant';
import { ApiService } from '../../api/apiservice';
import { queryOf } from '../../api/queryof';
import { AppBase } from '../../appbase';
import { MultilingualModule } from '../../appservices/multilingual';
import { MultiTenancy } from '../../appservices/multitenancy';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { kept } from '../../appsessionobjects/kept';
import { Icon } from '../../icon';
import { screenPaths } from '../../learning/modules';
import { type Order, openOrderSize } from './headerrules';

/** The way to the shopping cart, with the number of things in it. */
@Component({
  selector: 'app-cart-button',
  imports: [Icon, MultilingualModule],
  template: `
    <button
      class="btn btn--icon bell"
      type="button"
      [disabled]="!hasScreen"
      (click)="redirecttoshoppingcart()"
    >
      <app-icon name="cart" />
      <span class="only-read">{{ 'SHOPPINGCART' | translate }}</span>
      @if (addtocardcount()) {
        <span class="bell__count">{{ addtocardcount() }}</span>
      }
    </button>
  `,
})
export class CartButton implements OnInit {
  /** Visitors have a cart whatever the organisation says about its learners' payments. */
  readonly isForVisitors = input(false);

  private readonly _apiService = inject(ApiService);
  private readonly _base = inject(AppBase);
  private readonly _multiTenancy = inject(MultiTenancy);
  protected readonly addtocardcount = signal(0);
  /** Some organisations keep their cart elsewhere: then the number alone shows. */
  protected readonly hasScreen = screenPaths().has('shoppingcart');

  constructor() {
    this._base._commonService.eventAnnouced$.pipe(takeUntilDestroyed()).subscribe((text) => {
      if (text === 'reset addtocart count') void this.showshoppingcartcout();
    });
  }

  ngOnInit(): void {
    void this.start();
  }

  private async start(): Promise<void> {
    if (this.isForVisitors()) return this.showshoppingcartcout();
    const [payment] = await this._base._appSessionObject.getDomainSetting('rbtPayment');
    if (payment.SwitchValue.toLowerCase() === 'yes') await this.showshoppingcartcout();
  }

  private async showshoppingcartcout(): Promise<void> {
    if (!this.isForVisitors() && this._multiTenancy.rbtInterface.toUpperCase() !== 'LXP') return;
    // A cart belongs to the browser, not to the learner.
    const cart = kept.get('USGUID') || this._apiService.guid();
    kept.set('USGUID', cart);
    const query = queryOf({ DomainID: this._base.domainId, UserSessionID: cart });
    const Authorization = keyAuthorization(
      this._base.session(enAppSession.apiId),
      this._base.session(enAppSession.apiSecretKey),
      this._base.session(enAppSession.UserCode) || 'null',
    );
    const orders = this._apiService.getExternal<Order[]>(
      `${this._apiService.url}/${ApiConstant.paymentgateway.Order}${query}`,
      { headers: { Authorization } },
    );
    try {
      this.addtocardcount.set(openOrderSize(await firstValueFrom(orders)));
    } catch {
      // The last known number stays.
    }
  }

  protected redirecttoshoppingcart(): void {
    void this._base._navigation.navigate(['/shoppingcart']);
  }
}
