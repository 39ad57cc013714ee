import { computed, inject } from '@angular/core';
import { AppSessionObject } from '../../appsessionobjects/appsessionobject';
import { CoursePath } from '../path/coursepath';
import type { CartItem } from './coursecart';

interface Shown {
  readonly item: CartItem;
  /** What the main button does, as a translation key; "" where the item cannot be opened. */
  readonly wayIn: string;
}

/** Whether the learner starts, joins or buys the course or assessment of a screen. To be called while that is created. */
export function offerOf(kind: 'Vorode' | 'Assessment', shown: () => Shown | undefined) {
  const session = inject(AppSessionObject);
  const path = inject(CoursePath);
  return computed(() => {
    const { item, wayIn = '' } = shown() ?? {};
    // Whoever joins the learning path from which it was opened has it without.
    const isSold =
      ['JOINCOURSE', 'JOINTEST'].includes(wayIn) &&
      session.hasModule('Shopping Cart') &&
      !path.enrollForLearningPath();
    return {
      // Not every server names the prices of assessments.
      canBuy: isSold && (!!item?.price || kind === 'Assessment'),
      wayIn: isSold && item?.price ? '' : wayIn,
    };
  });
}
