import { DialogService } from './dialogservice';

it('asks the given text, or whether the learner is sure, and yields the answer once', () => {
  const ask = vi.spyOn(window, 'confirm').mockReturnValueOnce(true).mockReturnValueOnce(false);
  const told: unknown[] = [];
  for (const text of ['Leave?', undefined])
    new DialogService()
      .confirm(text)
      .subscribe({ next: (answer) => told.push(answer), complete: () => told.push('end') });
  expect(ask.mock.calls).toEqual([['Leave?'], ['Are you sure?']]);
  expect(told).toEqual([true, 'end', false, 'end']);
});
