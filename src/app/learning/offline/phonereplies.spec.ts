import { TestBed } from '@angular/core/testing';
import { type Observable, of, Subject, throwError } from 'rxjs';
import { AppBase } from '../../appbase';
import { showEach } from './newest';
import { PhoneReplies } from './phonereplies';
import { MemoryPhone } from './testing';

let user: string;
let isOnLine: boolean;

beforeEach(() => {
  [user, isOnLine] = ['41', true];
  const base = {
    domainId: '12',
    session: () => user,
    _commonService: { isMobile: () => true, isOnLine: () => isOnLine },
  };
  TestBed.configureTestingModule({
    providers: [new MemoryPhone().providers, { provide: AppBase, useValue: base }],
  });
});
afterEach(() => vi.useRealTimers());

/** What the screen shows, from then on. */
let shown: readonly string[];
const list = async (ask: Observable<unknown>) => {
  const found = TestBed.inject(PhoneReplies).rows<{ name: string }>('paths.json', () => ask);
  return showEach(found, (rows) => (shown = rows.map(({ name }) => name)));
};
const named = (...names: readonly string[]) => names.map((name) => ({ name }));

it('shows each learner of a phone the list that was theirs', async () => {
  await list(of(named('old')));
  await list(of(named('first', 'second')));
  user = '42';
  await list(of(named('third')));
  isOnLine = false;
  const nothing = throwError(() => new Error('There is no connection'));
  expect(await list(nothing)).toEqual(['third']);
  user = '41';
  expect(await list(nothing)).toEqual(['first', 'second']);
  user = '43';
  await expect(list(nothing)).rejects.toThrow('other rows');
});

it('waits for a network that may not work only where the phone has nothing', async () => {
  vi.useFakeTimers();
  const late = new Subject<unknown>();
  const first = list(late);
  await vi.advanceTimersByTimeAsync(20_000);
  late.next(named('first'));
  expect(await first).toEqual(['first']);

  const second = list(late);
  await vi.advanceTimersByTimeAsync(3000);
  expect(await second).toEqual(['first']);
  late.next(named('second'));
  await vi.advanceTimersByTimeAsync(0);
  expect(shown).toEqual(['second']);
  isOnLine = false;
  expect(await list(late)).toEqual(['second']);
});
