import { HttpClient, HttpEventType, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { answersInTime } from './intime';

beforeEach(() => {
  vi.useFakeTimers();
  TestBed.configureTestingModule({
    providers: [provideHttpClient(withInterceptors([answersInTime])), provideHttpClientTesting()],
  });
});
afterEach(() => vi.useRealTimers());

const call = (path: string, body?: unknown) => {
  const request = TestBed.inject(HttpClient).request(body === undefined ? 'GET' : 'POST', path, { body });
  const answer = firstValueFrom(request).catch(() => 'nothing');
  return { answer, call: TestBed.inject(HttpTestingController).expectOne(path) };
};

it('waits as long as an answer keeps coming, and no longer', async () => {
  const [silent, slow] = [call('tickets'), call('courses')];
  for (const loaded of [1, 2, 3]) {
    await vi.advanceTimersByTimeAsync(20_000);
    slow.call.event({ type: HttpEventType.DownloadProgress, loaded });
  }
  slow.call.flush('all');
  expect(await slow.answer).toBe('all');
  expect(await silent.answer).toBe('nothing');
});

it('ends what is sent, too, and sooner what nobody waits for; a file may take its time', async () => {
  const form = new FormData();
  form.set('uploadFile', new File(['x'.repeat(1_000_000)], 'pier.png'));
  const [file, comment, log] = [
    call('api/File', form),
    call('api/v1/Comment', {}),
    call('api/v2/Log/Page', {}),
  ];
  await vi.advanceTimersByTimeAsync(10_000);
  expect([file, comment, log].map((one) => one.call.cancelled)).toEqual([false, false, true]);
  await vi.advanceTimersByTimeAsync(90_000);
  expect(comment.call.cancelled).toBe(true);
  file.call.flush('taken');
  expect(await file.answer).toBe('taken');
});
