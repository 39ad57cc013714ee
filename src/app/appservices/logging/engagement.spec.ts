import { TestBed } from '@angular/core/testing';
import { PushMessages } from '../../../device';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { EncryptedStorage } from '../../encryptedstorage/encryptedstorage';
import { Engagement } from './engagement';
import { LoggedWorld } from './testing';

it('subscribes a phone once, as soon as the tracker knows its visitor', async () => {
  vi.useFakeTimers();
  const queue: [(this: object) => void][] = [];
  vi.stubGlobal('_paq', queue);
  const world = new LoggedWorld();
  const messages = { token: () => Promise.resolve('token-1') };
  TestBed.configureTestingModule({
    providers: [world.providers, { provide: PushMessages, useValue: messages }],
  });
  TestBed.inject(EncryptedStorage).set(enAppSession.Email, 'mira@harbour.example');
  const engagement = TestBed.inject(Engagement);
  engagement.visitID();
  engagement.visitID();
  for (const visitor of ['', 'visitor-1']) {
    for (const [question] of queue.splice(0)) question.call({ getVisitorId: () => visitor });
    await vi.advanceTimersByTimeAsync(100);
  }
  expect(world.received.map(({ body }) => Object.fromEntries(new URLSearchParams(String(body))))).toEqual([
    {
      projectId: '221',
      data: '{"mobileNo":"","email":"mira@harbour.example"}',
      regId: 'token-1',
      visitId: 'visitor-1',
      browser: 'Androidhybrid',
    },
  ]);
});
