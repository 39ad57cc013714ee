import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { FileOpener, Files, Windows } from '../../device';
import { ModalService } from '../appservices/modal';
import { CommonService } from '../common/common';
import { OpenDocument } from './opendocument';

const SERVER = 'https://harbour.example';

it.each([
  ['a PDF', 'ofServer', 'Plan.PDF?v=2', {}, 'shown'],
  ['a PDF on an Apple phone', 'ofServer', 'plan.pdf', { isApple: true }, 'window'],
  ['a film on an Apple phone', 'ofServer', 'quay.mp4', { isApple: true }, 'shown'],
  ['a table', 'ofServer', 'rota.xlsx', {}, 'browser'],
  ['a table that the browser blocks', 'ofServer', 'rota.xlsx', { isBlocked: true }, 'DOCUMENTWINDOWBLOCKED'],
  ["a phone's PDF", 'ofPhone', 'plan.pdf', {}, 'shown'],
  ["a phone's table", 'ofPhone', 'rota.xlsx', {}, 'app'],
  ["a phone's table without an app for it", 'ofPhone', 'rota.xlsx', { isBlocked: true }, 'NOAPPFORDOCUMENT'],
] as const)('opens %s where it can be seen, or says why not', async (_, way, name, device, place) => {
  const { isApple = false, isBlocked = false }: { isApple?: boolean; isBlocked?: boolean } = device;
  const seen: string[] = [];
  const open = async () => {
    if (isBlocked) throw new Error('No app');
    seen.push('app');
  };
  const windows = {
    open: () => seen.push('window'),
    openSystemBrowser: () => !isBlocked && !!seen.push('browser'),
  };
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: CommonService, useValue: { onlyforIos: () => isApple, getMIMEtype: () => undefined } },
      { provide: FileOpener, useValue: { open } },
      { provide: Files, useValue: { address: (path: string) => `${SERVER}/files/${path}` } },
      { provide: ModalService, useValue: { error: (text: string) => seen.push(text) } },
      { provide: Windows, useValue: windows },
    ],
  });
  const documents = TestBed.inject(OpenDocument);
  const address = way === 'ofServer' ? `${SERVER}/${name}` : name;
  const isOpen = await documents[way](address, () => seen.push('shown'));
  expect([seen, isOpen]).toEqual([[place], place !== place.toUpperCase()]);
});
