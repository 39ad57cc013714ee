import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { Files } from '../../device';
import { LocalBackendService } from './localbackend';
import { LoggedWorld } from './logging/testing';

describe('LocalBackendService', () => {
  let phone: LoggedWorld;
  let files: LocalBackendService;
  const read = (file: string) => firstValueFrom(files.get(file));

  beforeEach(() => {
    phone = new LoggedWorld();
    phone.isPhone = true;
    TestBed.configureTestingModule({ providers: phone.providers });
    files = TestBed.inject(LocalBackendService);
  });

  it('tells a missing file from an empty one', async () => {
    phone.files.set('empty.json', '');
    phone.files.set('damaged.json', '[{"a":');
    expect(await read('empty.json')).toBeNull();
    await expect(read('missing.json')).rejects.toThrow();
    await expect(read('damaged.json')).rejects.toThrow();
  });

  it('loses no change when many arrive at once', async () => {
    await Promise.all([
      files.set([0], 'rows.json'),
      ...Array.from({ length: 20 }, (_, n) =>
        files.update<number[]>('rows.json', (rows) => [...(rows ?? []), n + 1]),
      ),
    ]);
    expect(await read('rows.json')).toHaveLength(21);
  });

  it('says so when the phone did not keep or not read a file, and goes on with the next change', async () => {
    phone.files.set('rows.json', '[1]');
    const device = TestBed.inject(Files);
    const add = (row: number) => files.update<number[]>('rows.json', (rows) => [...(rows ?? []), row]);
    vi.spyOn(device, 'write').mockRejectedValueOnce(new Error('full'));
    await expect(add(2)).rejects.toThrow('full');
    vi.spyOn(device, 'read').mockRejectedValueOnce(new Error('busy'));
    await expect(add(3)).rejects.toThrow('busy');
    expect(await add(4)).toEqual([1, 4]);
  });

  it('keeps nothing on the web', async () => {
    phone.isPhone = false;
    const rows = [1];
    expect(await files.set(rows, 'rows.json')).toBe(rows);
    expect(phone.files.size).toBe(0);
    await expect(read('rows.json')).rejects.toThrow();
  });
});
