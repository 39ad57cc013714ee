export interface Order {
  readonly orderStatus?: string;
  readonly orderObjects?: readonly unknown[] | null;
}

/** How many things lie in the cart: the first order that is not paid. */
export const openOrderSize = (orders: readonly Order[] | null): number =>
  orders?.find(({ orderStatus }) => orderStatus !== 'Success')?.orderObjects?.length ?? 0;
