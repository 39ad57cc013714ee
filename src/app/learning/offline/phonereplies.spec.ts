import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { AppBase } from '../../appbase';
import { PhoneReplies } from './phonereplies';
import { MemoryPhone } from './testing';

it('shows each learner of a phone the list that was theirs', async () => {
  const phone = new MemoryPhone();
  let [user, isOnLine] = ['41', true];
  const base = {
    domainId: '12',
    session: () => user,
    _commonService: { isMobile: () => true, isOnLine: () => isOnLine },
  };
  TestBed.configureTestingModule({ providers: [phone.providers, { provide: AppBase, useValue: base }] });
  const list = async (...names: readonly string[]) => {
    const ask = () => of(names.map((name) => ({ name })));
    const rows = await TestBed.inject(PhoneReplies).rows<{ name: string }>('paths.json', ask);
    return rows.map(({ name }) => name);
  };
  await list('old');
  await list('first', 'second');
  user = '42';
  await list('third');
  isOnLine = false;
  expect(await list()).toEqual(['third']);
  user = '41';
  expect(await list()).toEqual(['first', 'second']);
  user = '43';
  await expect(list()).rejects.toThrow('other learners');
});
