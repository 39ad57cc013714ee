import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, map, type Observable } from 'rxjs';
import { Windows } from '../../../device';
import { fieldKey } from '../../../wire/ciphers';
import { fromOwnHost } from '../../../wire/ownhost';
import { keyAuthorization } from '../../../wire/signature';
import * as ApiConstant from '../../api/apiconstant';
import { queryOf } from '../../api/queryof';
import { AppBase, AppBaseService } from '../../appbase';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { kept } from '../../appsessionobjects/kept';
import { Helpers } from '../../helpers';
import { rowsOf } from '../../model/rowsof';
import { SessionTimeoutService } from '../../pagescripts/sessiontimeout';
import { type Id, sameId } from '../courses/course';
import { isThing, type OrderObject, PaymentResults } from './paymentresults';

export interface Order {
  readonly domainID: string;
  /** 0 asks the server for a new order. */
  readonly orderID: number;
  readonly orderNumber: string;
  /** "Success" once it is paid; else it is open. */
  readonly orderStatus: string;
  readonly userSessionID: string;
  readonly orderDate: string;
  readonly orderObjects: readonly OrderObject[] | null;
}

type OrderToPay = Pick<Order, 'orderNumber' | 'orderStatus'> & Partial<Pick<Order, 'orderObjects'>>;

/** A course or an assessment. */
interface Thing {
  readonly id: Id;
  readonly IsEnrolled?: string;
}
interface ThingReply {
  readonly courses?: readonly Thing[];
  readonly assessmentList?: readonly Thing[];
}

/** The cart is the first order that is not paid. */
export const cartOf = (orders: readonly Order[]): Order | undefined =>
  orders.find(({ orderStatus }) => orderStatus !== 'Success');

/** What a result needs of the session, which another tab may end while the learner pays. */
interface Payer {
  readonly userCode: string;
  /** Opens the gateway's word. */
  readonly key: string;
}

const holds = (order: Order | undefined, id: Id) =>
  !!order?.orderObjects?.some(({ objectID }) => sameId(objectID, id));

const WINDOW =
  'toolbar=no, location=no, directories=no, status=no, menubar=no,navigationbar=no, scrollbars=Yes, resizable=Yes, copyhistory=no, width=700, height=700, top=0, left=0';
const PHONE_WINDOW =
  'hardwareback=no,location=no,zoom=no,disallowoverscroll=yes,allowInlineMediaPlayback=yes,enableViewportScale=yes,useWideViewPort=no';
const RESULT = ['order_status', 'order_id', 'tracking_id', 'status_code', 'status_message'];

/** The cart, which belongs to the browser and not to the learner, and paying for it at the organisation's gateway. */
@Service()
export class PaymentService extends AppBaseService {
  private readonly base = inject(AppBase);
  private readonly translate = inject(TranslateService);
  private readonly windows = inject(Windows);
  private readonly results = inject(PaymentResults);
  private readonly api = this._baseServiceHelper._apiService;
  /** Two additions at once would both make a cart. */
  private lastAddition: Promise<unknown> = Promise.resolve();

  /** Puts something into the cart and gives the order's number. Rejects with "fail". */
  getOrderID(objectId: Id, objectType: string, domainId: string): Promise<string> {
    const added = this.lastAddition.then(async () => {
      const cart = cartOf(await this.orders(domainId));
      if (cart && holds(cart, objectId)) return cart.orderNumber;
      const orders = await this.createOrderID(cart?.orderID ?? 0, objectId, objectType, domainId);
      const open = cartOf(orders);
      if (!open || !holds(open, objectId)) throw 'fail';
      return open.orderNumber;
    });
    this.lastAddition = added.catch(() => undefined);
    return added;
  }

  /** Gives all orders of this browser. Rejects with "fail". */
  async createOrderID(
    orderID: number,
    objectID: Id,
    objectType: string,
    domainID: string,
  ): Promise<readonly Order[]> {
    const order: Order = {
      domainID,
      orderID,
      orderNumber: '',
      orderStatus: '',
      userSessionID: this.cartId(),
      orderDate: '',
      orderObjects: [{ objectID, objectType }],
    };
    try {
      return this.withResults(
        await firstValueFrom(this.api.postExternal(this.address(), order, this.headers())),
      );
    } catch {
      Helpers.setLoading(false);
      throw 'fail';
    }
  }

  /** The order of this thing and nothing else. Rejects with "fail". */
  async getSingleOrderID(objectId: Id, objectType: string, domainId: string): Promise<string> {
    return (await this.singleOrder(objectId, objectType, domainId)).orderNumber;
  }

  private async singleOrder(objectId: Id, objectType: string, domainId: string): Promise<Order> {
    const isMeant = ({ orderObjects }: Order) =>
      orderObjects?.length === 1 && orderObjects.every(isThing(objectId, objectType));
    const known = (await this.orders(domainId)).find(isMeant);
    const order = known ?? (await this.createOrderID(0, objectId, objectType, domainId)).find(isMeant);
    if (!order) throw 'fail';
    return order;
  }

  getOrderlist(domainId: string, userCode = ''): Observable<readonly Order[]> {
    const query = queryOf({ DomainID: domainId, UserSessionID: this.cartId() });
    return this.api.getExternal(this.address() + query, this.headers(userCode)).pipe(map(rowsOf<Order>));
  }

  /** Rejects with "fail". */
  updatepaymentStatus(orderNumber: string, domainID: string, orderStatus: string): Promise<unknown> {
    return this.results.send(orderNumber, domainID, orderStatus);
  }

  /**
   * Has the learner pay for one thing. Call it with the learner's click. Gives the gateway's word, "Success" when it is
   * paid, also when it was before, or "Owned" where she has it without this browser's knowing; rejects when she gave up,
   * or the window was blocked.
   */
  paymentnow(objectId: Id, objectType: string, amount: string, currency: string): Promise<string> {
    return this.pay(this.orderToPay(objectId, objectType), amount, currency);
  }

  private async orderToPay(objectId: Id, objectType: string): Promise<OrderToPay> {
    try {
      if (await this.isOwned(objectId, objectType)) return { orderNumber: '', orderStatus: 'Owned' };
      return await this.singleOrder(objectId, objectType, this.base.domainId);
    } catch {
      throw 'unable to create OderID';
    }
  }

  /**
   * Orders belong to a browser: what the learner has bought in another one stands only with the thing itself. Without an
   * answer she might pay twice.
   */
  private async isOwned(objectId: Id, objectType: string): Promise<boolean> {
    const { domainId } = this.base;
    const path =
      objectType === 'Assessment'
        ? `${ApiConstant.assessModule.assessment}${objectId}/${queryOf({ domainID: domainId })}`
        : ApiConstant.vorode.courseDetailsUAT + queryOf({ DomainID: domainId, CourseID: objectId });
    const reply = await firstValueFrom(this.api.get<ThingReply | null>(path));
    const rows = rowsOf<Thing>(reply?.courses ?? reply?.assessmentList ?? reply);
    return rows.some(({ id, IsEnrolled }) => sameId(id, objectId) && IsEnrolled !== 'NO');
  }

  /** The same for an order that is there, such as the whole cart. */
  totalPayment(orderNumber: string, amount: string, currency: string): Promise<string> {
    return this.pay(Promise.resolve({ orderNumber, orderStatus: '' }), amount, currency);
  }

  private async pay(order: Promise<OrderToPay>, amount: string, currency: string): Promise<string> {
    const isMobile = this.base._commonService.isMobile();
    // Browsers let a window open only together with the click.
    const page = isMobile
      ? undefined
      : this.windows.openPage('_blank', WINDOW, this.translate.instant('LOADING'));
    if (!isMobile && !page) {
      order.catch(() => undefined);
      throw 'Please disable your pop-up blocker and try again.';
    }
    // Nobody else hears from the gateway: after a reload or a sign-out the money would be gone for nothing.
    const stay = (event: Event) => event.preventDefault();
    addEventListener('beforeunload', stay);
    SessionTimeoutService.hold(true);
    const { resultPage } = this;
    const { domainId } = this.base;
    const payer = this.payer();
    try {
      const { orderNumber, orderStatus, orderObjects } = await order;
      // Another tab may have paid since this page was loaded.
      if (orderStatus === 'Success' || orderStatus === 'Owned') return orderStatus;
      const address = this.requestAddress(orderNumber, amount, currency);
      void this.updatepaymentStatus(orderNumber, domainId, 'Pending').catch(() => undefined);
      const result = await (page
        ? this.inBrowser(page, address, resultPage)
        : this.onPhone(address, resultPage));
      if (result)
        return await this.checkResponcecode(result, orderNumber, domainId, orderObjects ?? [], payer);
      // Phones let this page stand still behind the gateway's: the result may have come and gone unseen.
      const now = (await this.orders(domainId)).find((one) => one.orderNumber === orderNumber);
      if (now?.orderStatus === 'Success') return now.orderStatus;
      throw 'The payment was cancelled';
    } finally {
      removeEventListener('beforeunload', stay);
      SessionTimeoutService.hold(false);
      page?.close();
    }
  }

  /** Gives the address of the result, or nothing when the window closed without one. */
  private inBrowser(
    page: NonNullable<ReturnType<Windows['openPage']>>,
    address: string,
    resultPage: string,
  ): Promise<string> {
    page.show(address);
    return new Promise((settle) => {
      // The result page asks to be closed: whoever does so at once has paid all the same.
      const look = () => {
        const shown = page.address();
        if (shown?.startsWith(resultPage)) settle(shown);
      };
      const timer = setInterval(look, 100);
      addEventListener('focus', look);
      void page.closed.then(() => {
        clearInterval(timer);
        removeEventListener('focus', look);
        settle('');
      });
    });
  }

  private onPhone(address: string, resultPage: string): Promise<string> {
    const page = this.windows.open(address, 'CCAVENUE', PHONE_WINDOW);
    return new Promise((settle, giveUp) => {
      page.on((event) => {
        if (event.type === 'loadstop' && event.url.startsWith(resultPage)) settle(event.url);
        else if (event.type === 'loaderror') giveUp('Network error ! Please try again.');
        else if (event.type === 'exit') {
          Helpers.setLoading(false);
          settle('');
          return;
        } else return;
        page.close();
      });
    });
  }

  /** Reads the gateway's word out of the result page's address, and tells the server: only then has the learner what was paid. */
  async checkResponcecode(
    address: string,
    orderNumber: string,
    domainID: string,
    orderObjects: readonly OrderObject[] = [],
    { key, userCode }: Payer = this.payer(),
  ): Promise<string> {
    // Most web servers write the signs of Base64 in numbers.
    const cipherText = decodeURIComponent(/=([^=&]*)/.exec(address)?.[1] ?? '');
    const text = this.base._encryptedStorage.clientServerDecrypt(cipherText, key);
    const pairs = new Map(
      text.split('&').map((pair) => {
        const [name, value] = pair.split('=');
        return [name, value || '-'];
      }),
    );
    const orderStatus = pairs.get('order_status');
    if (!orderStatus || RESULT.some((name) => !pairs.has(name)) || pairs.get('order_id') !== orderNumber)
      throw 'The payment has no result';
    await this.results.add({ userCode, domainID, orderNumber, orderStatus, orderObjects });
    return orderStatus;
  }

  private payer(): Payer {
    const { apiSecretKey, UserCode } = enAppSession;
    return { userCode: this.base.session(UserCode), key: fieldKey(this.base.session(apiSecretKey)) };
  }

  /** What the server does not know yet counts: a paid order would look open. */
  private withResults(reply: unknown): readonly Order[] {
    return rowsOf<Order>(reply).map((order) => ({
      ...order,
      orderStatus: this.results.of(order.orderNumber) ?? order.orderStatus,
    }));
  }

  private async orders(domainId: string): Promise<readonly Order[]> {
    const userCode = this.base.session(enAppSession.UserCode);
    try {
      await this.results.report();
      return this.withResults(await firstValueFrom(this.getOrderlist(domainId, userCode)));
    } catch {
      throw 'fail';
    }
  }

  private cartId(): string {
    const id = kept.get('USGUID') || this.api.guid();
    kept.set('USGUID', id);
    return id;
  }

  private address(): string {
    return `${this.api.url}/${ApiConstant.paymentgateway.Order}`;
  }

  private headers(userCode = this.base.session(enAppSession.UserCode)) {
    const { apiId, apiSecretKey } = this.api;
    return { headers: { Authorization: keyAuthorization(apiId, apiSecretKey, userCode) } };
  }

  /** The gateway leads its window back there, where this page can read the result. */
  private get home(): string {
    const address = fromOwnHost(this.base.session(enAppSession.domainUrl), location);
    return address.includes('.com/') ? address : `${address.replace(/\/$/, '')}/`;
  }

  private get resultPage(): string {
    return `${this.home}shareResponse.aspx`;
  }

  private requestAddress(orderNumber: string, amount: string, currency: string): string {
    const session = (key: keyof typeof enAppSession) => this.base.session(enAppSession[key]);
    const email = session('Email');
    const phone = session('PhoneNumber');
    const answer = `${this.home}ccavResponseHandler.aspx`;
    const values = {
      tid: '',
      order_id: orderNumber,
      amount,
      currency,
      redirect_url: answer,
      cancel_url: answer,
      customer_identifier: session('UserCode'),
      Ref_Domain_ID: this.base.domainId,
      Ref_User_ID: session('UserAccountID'),
      UserCode: session('UserCode'),
      PaymentInitiatedPlatformName: this.base._commonService.devicePlatform ?? '',
      billing_name: session('full_name'),
      billing_email: email.includes('@') ? email : '',
      billing_tel: phone,
      billing_address: session('Address'),
      billing_city: session('CityName'),
      billing_state: session('StateName'),
      billing_country: session('CountryName') || (phone.startsWith('+91') ? 'India' : ''),
    };
    const query = Object.entries(values).map(([name, value]) => `${name}=${plainly(value)}`);
    return `${this.home}ccavRequestHandler.aspx?${query.join('&')}`;
  }
}

/** The gateway reads most signs as they are. Those that would end a value or begin another are written in numbers. */
const plainly = (value: string): string =>
  encodeURI(value).replace(/[#&+=?]/g, (sign) => `%${sign.charCodeAt(0).toString(16).toUpperCase()}`);
