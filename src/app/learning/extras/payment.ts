import type { Observable } from 'rxjs';

/** The cart is the first order that is not "Success". */
export interface Order {
  readonly orderStatus: string;
  readonly orderObjects:
    readonly { readonly objectID: string | number; readonly objectType: string }[] | null;
}

/** The cart of this browser. An optional dependency: without it nothing is for sale. */
export abstract class PaymentService {
  /** Puts something into the cart and gives the order's number. Rejects with "fail". */
  abstract getOrderID(objectId: string | number, objectType: string, domainId: string): Promise<string>;
  abstract getOrderlist(domainId: string, userCode?: string): Observable<readonly Order[]>;
}
