import { HttpClient, HttpEventType, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { answersInTime } from './intime';

it('waits as long as an answer keeps coming, and no longer', async () => {
  vi.useFakeTimers();
  TestBed.configureTestingModule({
    providers: [provideHttpClient(withInterceptors([answersInTime])), provideHttpClientTesting()],
  });
  const ask = (path: string) => {
    const answer = firstValueFrom(TestBed.inject(HttpClient).get(path)).catch(() => 'nothing');
    return { answer, call: TestBed.inject(HttpTestingController).expectOne(path) };
  };
  const [silent, slow] = ['tickets', 'courses'].map(ask);
  for (const loaded of [1, 2, 3]) {
    await vi.advanceTimersByTimeAsync(20_000);
    slow.call.event({ type: HttpEventType.DownloadProgress, loaded });
  }
  slow.call.flush('all');
  expect(await slow.answer).toBe('all');
  expect(await silent.answer).toBe('nothing');
  vi.useRealTimers();
});
