import { TestBed } from '@angular/core/testing';
import { provideDevice } from '../../device';
import { LateWork } from './latework';

it('sends also what begins to wait while something else is on its way', async () => {
  vi.useFakeTimers();
  TestBed.configureTestingModule({ providers: [provideDevice()] });
  const late = TestBed.inject(LateWork);
  const sent: string[] = [];
  let waiting = '';
  late.add(async () => !sent.push(waiting));
  late.add(async () => {
    await new Promise((answer) => setTimeout(answer, 5000));
    return false;
  });
  void late.send();
  waiting = 'a test';
  late.wait();
  void late.send(); // with the next page
  await vi.advanceTimersByTimeAsync(60_000);
  expect(sent).toEqual(['', 'a test']);
});
