import { TestBed } from '@angular/core/testing';
import { Platform, Windows } from '../../../device';
import { environment } from '../../../environments/environment';
import { OtherApp } from './otherapp';

const { android, others } = environment.otherApp;

it.each([
  ['android', true, ['com.ambrel.AmbrelLMSV2']],
  ['android', false, ['com.ambrel.AmbrelLMSV2', android.storePage]],
  ['ios', false, ['ambrellms://', others.storePage]],
])('on %s, where the other app is there: %s, opens %j', async (system, isThere, opened) => {
  const seen: string[] = [];
  const windows = {
    launchApp: async (id: string) => {
      seen.push(id);
      if (!isThere) throw new Error('Not installed');
    },
    openSystemBrowser: (address: string) => seen.push(address),
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: Platform, useValue: { system } },
      { provide: Windows, useValue: windows },
    ],
  });
  await TestBed.inject(OtherApp).launchAnotherApp();
  expect(seen).toEqual(opened);
});
