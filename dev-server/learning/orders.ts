import type { FastifyInstance } from 'fastify';
import { encryptField, fieldKey } from '../../src/wire/ciphers.ts';
import { forLearner, Refusal, withKey, type Call, type Calls } from '../calls.ts';
import { paymentPage } from '../web/pages.ts';
import type { SendPage } from '../web/replies.ts';
import { nextNumber, tenantOfHost, type Tenant, type World } from '../world.ts';

type Line = { readonly objectID: string | number; readonly objectType: string };
type Order = {
  readonly domainID: string;
  readonly orderID: number;
  readonly orderNumber: string;
  orderStatus: string;
  readonly userSessionID: string;
  readonly orderDate: string;
  readonly orderObjects: Line[];
};

function ordersOf({ notes }: World): Order[] {
  const orders = (notes.get('orders') as Order[] | undefined) ?? [];
  notes.set('orders', orders);
  return orders;
}

const ownOrders = ({ world, tenant }: Call, cart: string) =>
  ordersOf(world).filter((order) => order.userSessionID === cart && order.domainID === String(tenant.id));

export const orderCalls: Calls = {
  'GET v1/UserAuthentication/Order': withKey((call) => ownOrders(call, call.query.text('UserSessionID'))),
  /** Without an order id it begins a new one, else it adds a line. */
  'POST v1/UserAuthentication/Order': withKey((call) => {
    const { world, tenant, body } = call;
    const cart = body.text('userSessionID');
    const lines = body.all['orderObjects'];
    if (!cart || !Array.isArray(lines)) throw new Refusal(400, 'An order needs its cart and "orderObjects".');
    const known = ownOrders(call, cart).find(({ orderID }) => orderID === body.number('orderID'));
    if (known) known.orderObjects.push(...(lines as Line[]));
    else {
      const orderID = nextNumber(world);
      ordersOf(world).push({
        domainID: String(tenant.id),
        orderID,
        orderNumber: `SM-${orderID}`,
        orderStatus: '',
        userSessionID: cart,
        orderDate: new Date().toISOString(),
        orderObjects: [...(lines as Line[])],
      });
    }
    return ownOrders(call, cart);
  }),
  /** Whoever has paid has what was ordered. */
  'POST v1/UserAuthentication/OrderStatus': forLearner(({ world, learner, body }) => {
    const order = ordersOf(world).find(({ orderNumber }) => orderNumber === body.text('orderNumber'));
    if (!order) throw new Refusal(404, `There is no order ${body.text('orderNumber')}.`);
    if (order.orderStatus === 'Success') return;
    order.orderStatus = body.text('orderStatus');
    if (order.orderStatus !== 'Success') return;
    for (const { objectID, objectType } of order.orderObjects)
      world.enrolled.add(`${learner.id}/${objectType.replace('Assessment', 'Assess')}/${objectID}`);
  }),
};

export const hasCart = ({ settings }: Tenant) => [settings['chkModules']].flat().includes('Shopping Cart');

/** What a course or an assessment costs, as the server writes it; nothing where all of them are free. */
export const priceOf = (tenant: Tenant, { offered }: { readonly offered?: boolean }): string =>
  hasCart(tenant) && offered ? 'EUR | 25' : '';

/** The gateway of a bank that does not exist. */
export function addPayment(app: FastifyInstance, world: World, sendPage: SendPage): void {
  app.get<{ Querystring: Record<string, string> }>('/ccavRequestHandler.aspx', ({ host, query }, reply) => {
    const tenant = tenantOfHost(world, host);
    const key = fieldKey(String(tenant?.settings['txtAPPKEY']));
    const ends = ['Success', 'Failure', 'Aborted'].map((status) => {
      const result = `order_status=${status}&order_id=${query['order_id']}&tracking_id=4711&status_code=0&status_message=${status}`;
      return { status, address: `/shareResponse.aspx?x=${encryptField(result, key).replace(/=+$/, '')}` };
    });
    return sendPage(reply, paymentPage(tenant, `${query['amount']} ${query['currency']}`, ends));
  });
}
