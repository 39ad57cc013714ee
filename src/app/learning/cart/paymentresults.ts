import { inject, Service, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import * as ApiConstant from '../../api/apiconstant';
import { ApiService } from '../../api/apiservice';
import { AppBase } from '../../appbase';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { kept } from '../../appsessionobjects/kept';
import { rowsOf } from '../../model/rowsof';
import { type Id, sameId } from '../courses/course';
import { LateWork } from '../latework';

export interface OrderObject {
  readonly objectID: Id;
  /** "Vorode" for a course, "Assessment". */
  readonly objectType: string;
}

/** How a payment ended. */
interface PaymentResult {
  /** Of the learner who has paid. */
  readonly userCode: string;
  readonly domainID: string;
  readonly orderNumber: string;
  /** The gateway's word. */
  readonly orderStatus: string;
  readonly orderObjects: readonly OrderObject[];
}

export const isThing =
  (id: Id, type: string) =>
  ({ objectID, objectType }: OrderObject): boolean =>
    sameId(objectID, id) && objectType === type;

const keep = (results: readonly PaymentResult[]) =>
  results.length ? kept.set('paymentResults', JSON.stringify(results)) : kept.remove('paymentResults');
const allResults = () => rowsOf<PaymentResult>(kept.get('paymentResults'));
const resultsBeside = ({ domainID, orderNumber }: PaymentResult) =>
  allResults().filter((other) => other.orderNumber !== orderNumber || other.domainID !== domainID);

/**
 * Only this browser hears from the gateway, and only when the server has heard of it too has the learner what she paid
 * for. So each result stays here until then, also over a sign-out.
 */
@Service()
export class PaymentResults {
  private readonly base = inject(AppBase);
  private readonly api = inject(ApiService);
  private readonly lateWork = inject(LateWork).add(() => this.report());
  /** Reports of one order must not overtake each other: a paid one would look open. */
  private lastStatus: Promise<unknown> = Promise.resolve();
  /** Those of this learner. */
  private readonly waiting = signal<readonly PaymentResult[]>([]);

  /** Keeps a result and sends it. */
  async add(result: PaymentResult): Promise<void> {
    keep([...resultsBeside(result), result]);
    if (await this.report()) this.lateWork.wait();
  }

  /** Sends what waits, and says whether something still does. Never rejects. */
  async report(): Promise<boolean> {
    for (const result of this.read()) {
      const { orderNumber, domainID, orderStatus } = result;
      await this.send(orderNumber, domainID, orderStatus).then(
        () => keep(resultsBeside(result)),
        () => undefined,
      );
    }
    return !!this.read().length;
  }

  /** Tells the server how an order stands. Rejects with "fail". */
  send(orderNumber: string, domainID: string, orderStatus: string): Promise<unknown> {
    const body = { domainID, orderNumber, orderStatus };
    const sent = this.lastStatus.then(() =>
      firstValueFrom(this.api.post(ApiConstant.paymentgateway.OrderStatus, body)).catch(() => {
        throw 'fail';
      }),
    );
    this.lastStatus = sent.catch(() => undefined);
    return sent;
  }

  /** The gateway's word on an order, while the server does not know it. */
  of(orderNumber: string): string | undefined {
    return this.read().find((result) => result.orderNumber === orderNumber)?.orderStatus;
  }

  /** The learner has paid for it, and neither has it yet nor may pay again. */
  isPaid(id: Id, objectType: string): boolean {
    return this.waiting().some(
      ({ orderStatus, orderObjects }) =>
        orderStatus === 'Success' && orderObjects.some(isThing(id, objectType)),
    );
  }

  private read(): readonly PaymentResult[] {
    const { domainId } = this.base;
    const learner = this.base.session(enAppSession.UserCode);
    const own = allResults().filter(
      ({ userCode, domainID }) => userCode === learner && domainID === domainId,
    );
    this.waiting.set(own);
    return own;
  }
}
