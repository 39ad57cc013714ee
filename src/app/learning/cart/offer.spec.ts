import { TestBed } from '@angular/core/testing';
import { AppSessionObject } from '../../appsessionobjects/appsessionobject';
import { CoursePath } from '../path/coursepath';
import { offerOf } from './offer';

const [free, price] = ['', 'EUR | 25'];

it.each([
  ['Vorode', 'JOINCOURSE', price, 'shop', true, ''],
  ['Vorode', 'JOINCOURSE', free, 'shop', false, 'JOINCOURSE'],
  ['Vorode', 'JOINCOURSE', price, 'shop, in a path', false, 'JOINCOURSE'],
  ['Vorode', 'JOINCOURSE', price, 'school', false, 'JOINCOURSE'],
  ['Vorode', 'STARTCOURSE', price, 'shop', false, 'STARTCOURSE'],
  ['Assessment', 'JOINTEST', price, 'shop', true, ''],
  ['Assessment', 'JOINTEST', free, 'shop', true, 'JOINTEST'],
  // It has expired.
  ['Assessment', '', price, 'shop', false, ''],
] as const)('%s, %s, "%s" in a %s: can be bought: %s, else "%s"', (kind, way, cost, place, canBuy, wayIn) => {
  TestBed.configureTestingModule({
    providers: [
      { provide: AppSessionObject, useValue: { hasModule: () => place !== 'school' } },
      { provide: CoursePath, useValue: { enrollForLearningPath: () => place.endsWith('path') } },
    ],
  });
  const shown = { item: { id: 7, price: cost }, wayIn: way };
  const offer = TestBed.runInInjectionContext(() => offerOf(kind, () => shown));
  expect(offer()).toEqual({ canBuy, wayIn });
});
