import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { provideDevice, Windows } from '../../../device';
import { encryptField, fieldKey } from '../../../wire/ciphers';
import { ApiService } from '../../api/apiservice';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { kept } from '../../appsessionobjects/kept';
import { EncryptedStorage } from '../../encryptedstorage/encryptedstorage';
import { SessionTimeoutService } from '../../pagescripts/sessiontimeout';
import { CourseServer } from '../testing';
import { type Order, PaymentService } from './payment';
import { PaymentResults } from './paymentresults';

const ORDERS = 'v1/UserAuthentication/Order';
const SECRET = 'q5NdR8jWk2FsX7bLz4ThC9yM';

let server: CourseServer;
let orders: Order[];
let payment: PaymentService;
/** What the payment window shows, and how the learner closes it. */
let page: { shown: string; now?: string; close: () => void };

beforeEach(() => {
  orders = [];
  server = new CourseServer();
  server.answers.set(`GET ${ORDERS}`, () => orders);
  server.answers.set(`POST ${ORDERS}`, (_: URL, body: unknown) => {
    const order = body as Order;
    const known = orders.find(({ orderID }) => orderID === order.orderID);
    const lines = [...(known?.orderObjects ?? []), ...(order.orderObjects ?? [])];
    const orderID = known?.orderID ?? orders.length + 1;
    const changed = { ...order, orderID, orderNumber: `N${orderID}`, orderObjects: lines };
    orders = known ? orders.map((one) => (one === known ? changed : one)) : [...orders, changed];
    return orders;
  });
  server.answers.set('POST v1/UserAuthentication/OrderStatus', true);
  server.answers.set('GET v1/courses/Details', { courses: [{ id: 7, IsEnrolled: 'NO' }] });
  const openPage = () => {
    const closed = new Promise<void>((close) => (page = { shown: '', close }));
    const show = (address: string) => (page.shown = address);
    return { show, address: () => page.now, close: page.close, closed };
  };
  TestBed.configureTestingModule({
    providers: [
      provideRouter([]),
      provideTranslateService(),
      provideDevice(),
      server.provider,
      { provide: Windows, useValue: { openPage } },
    ],
  });
  Object.assign(TestBed.inject(ApiService), { guid: () => 'cart-1' });
  signIn();
  payment = TestBed.inject(PaymentService);
});

function signIn(): void {
  const store = TestBed.inject(EncryptedStorage);
  store.set(enAppSession.domainID, '84');
  store.set(enAppSession.UserCode, 'tess');
  store.set(enAppSession.apiSecretKey, SECRET);
  store.set(enAppSession.domainUrl, 'https://market.example');
  store.set(enAppSession.Address, 'Pier #4 & 5');
}

it('has one cart, however quickly things are put into it', async () => {
  const add = (id: number) => payment.getOrderID(id, 'Vorode', '84');
  expect(await Promise.all([add(1), add(2), add(1)])).toEqual(['N1', 'N1', 'N1']);
  expect(orders[0].orderObjects?.map(({ objectID }) => objectID)).toEqual([1, 2]);
  orders = [{ ...orders[0], orderStatus: 'Success' }];
  expect(await add(1)).toBe('N2');
  server.answers.delete(`GET ${ORDERS}`);
  await expect(add(3)).rejects.toBe('fail');
});

it.each([
  ['Success', 'N2', 'Success'],
  ['Failure', 'N2', 'Failure'],
  ['Success', 'N9', undefined],
  [undefined, '', undefined],
])('learns from the result page that %s ends order %s', async (status, number, outcome) => {
  vi.useFakeTimers();
  // A cart of two things is not the order to pay for one of them.
  for (const id of [7, 8]) await payment.getOrderID(id, 'Vorode', '84');
  const paid = payment.paymentnow(7, 'Vorode', '25', 'EUR').catch(() => undefined);
  await vi.advanceTimersByTimeAsync(0);
  expect(page.shown).toContain('order_id=N2&amount=25&currency=EUR');
  expect(page.shown).toContain('billing_address=Pier%20%234%20%26%205&');
  if (status) {
    const text = `order_status=${status}&order_id=${number}&tracking_id=1&status_code&status_message=`;
    page.now = `https://market.example/shareResponse.aspx?x=${encodeURIComponent(encryptField(text, fieldKey(SECRET)))}`;
    dispatchEvent(new Event('focus'));
  }
  page.close();
  expect(await paid).toBe(outcome);
  const reports = server.bodies('POST v1/UserAuthentication/OrderStatus') as { orderStatus: string }[];
  expect(reports.map(({ orderStatus }) => orderStatus)).toEqual(['Pending', outcome].filter(Boolean));
});

it.each([
  ['Vorode', 'Owned', 'v1/courses/Details', { courses: [{ id: 7, IsEnrolled: 'YES' }] }],
  ['Assessment', 'Owned', 'v1/assessment/7/', [{ id: 7, IsEnrolled: 'YES' }]],
  ['Vorode', 'unable to create OderID', 'v1/courses/Details', undefined],
])(
  'takes no payment for a %s that may have been bought in another browser: %s',
  async (kind, word, path, reply) => {
    server.answers.set(`GET ${path}`, reply);
    expect(await payment.paymentnow(7, kind, '25', 'EUR').catch(String)).toBe(word);
    expect([page.shown, orders]).toEqual(['', []]);
  },
);

it('holds the session, and asks the server how a payment ended whose window closed unseen', async () => {
  const paid = payment.paymentnow(7, 'Vorode', '25', 'EUR');
  const mayEnd = vi.fn();
  void SessionTimeoutService.released().then(mayEnd);
  await vi.waitFor(() => expect(page.shown).toContain('order_id=N1'));
  expect(mayEnd).not.toHaveBeenCalled();
  orders = orders.map((order) => ({ ...order, orderStatus: 'Success' }));
  page.close();
  expect(await paid).toBe('Success');
});

it('takes no second payment for what was paid while another tab signed out', async () => {
  const path = 'POST v1/UserAuthentication/OrderStatus';
  server.answers.delete(path);
  const paid = payment.paymentnow(7, 'Vorode', '25', 'EUR');
  await vi.waitFor(() => expect(page.shown).toContain('order_id=N1'));
  kept.clear('sign-out');
  const text = 'order_status=Success&order_id=N1&tracking_id=1&status_code&status_message=';
  page.now = `https://market.example/shareResponse.aspx?x=${encryptField(text, fieldKey(SECRET))}`;
  dispatchEvent(new Event('focus'));
  expect(await paid).toBe('Success');

  signIn();
  page.shown = '';
  const results = TestBed.inject(PaymentResults);
  expect(await payment.paymentnow(7, 'Vorode', '25', 'EUR')).toBe('Success');
  expect(results.isPaid(7, 'Vorode')).toBe(true);
  server.answers.set(path, (_: URL, { orderStatus }: { orderStatus: string }) => {
    orders = orders.map((order) => ({ ...order, orderStatus }));
    return true;
  });
  await results.report();
  expect(results.isPaid(7, 'Vorode')).toBe(false);
  expect([page.shown, orders[0].orderStatus]).toEqual(['', 'Success']);
});
