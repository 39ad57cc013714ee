import { Events } from './events';

it('calls handlers in order, at once, and lets one leave while it runs', () => {
  const events = new Events();
  const heard: string[] = [];
  const once = (domainId: string) => {
    heard.push(`footer ${domainId}`);
    events.unsubscribe('domainLoaded', once);
  };
  events.subscribe('domainLoaded', once);
  events.subscribe('domainLoaded', (domainId) => heard.push(`frame ${domainId}`));

  events.publish('domainLoaded', '7');
  events.publish('domainLoaded', '8');

  expect(heard).toEqual(['footer 7', 'frame 7', 'frame 8']);
});

it('tells whoever comes late that the phone is to be cleared, once', () => {
  const events = new Events();
  const heard: unknown[] = [];
  events.publish('clearUserData');
  for (const name of ['frame', 'later']) events.subscribe('clearUserData', () => heard.push(name));
  expect(heard).toEqual(['frame']);
});

it('answers once when a screen was built twice, and for every other subscriber', () => {
  class Frame {
    constructor(readonly name: string) {
      events.subscribe('signIn', () => heard.push(this.name), this);
    }
  }
  const events = new Events();
  const heard: string[] = [];
  events.subscribe('signIn', () => heard.push('first directive'));
  events.subscribe('signIn', () => heard.push('second directive'));
  new Frame('old frame');
  new Frame('new frame');

  events.publish('signIn');

  expect(heard).toEqual(['first directive', 'second directive', 'new frame']);
});
