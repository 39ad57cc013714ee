import type { DomainSetting } from '../../../model/domain';
import { signInSettings } from './settings';

const tenant = (values: Readonly<Record<string, string | string[]>>) =>
  signInSettings({
    domainSetting: (SwitchKey) =>
      [values[SwitchKey] ?? ''].flat().map((SwitchValue): DomainSetting => ({
        SwitchKey,
        SwitchName: '',
        SwitchValue,
      })),
  });

it.each([
  ['nadia@harbour.example', ['Email ID'], true],
  ['nadia', ['Email ID'], false],
  ['nadia@harbour!example', ['Email ID'], false],
  [`nadia@${'harbour'.repeat(9)}  `, ['Email ID'], false], // and without a minute's thought
  ['nadia', ['Email ID', 'User Name'], true],
  ['nadia', [], true],
])('takes the name %s where %o may sign in: %s', (name, kinds, isTaken) => {
  const { pattern1 } = tenant({ chkLoginAuthenticationType: kinds });
  expect(pattern1.test(name)).toBe(isTaken);
});

it.each([
  ['', '', false, 'false'],
  ['', 'ldap://quay', false, 'false'],
  ['YES', 'na', false, 'true'],
  ['yes', 'ldap://quay', true, 'true'],
])('asks the directory when it is on ("%s") and has an address ("%s")', (on, url, isAsked, kind) => {
  const settings = tenant({ rbtCustomActiveDirectory: on, txtCustomActiveDirectoryURL: url });
  expect([settings.isCustomeActive, settings.userTypeADFS]).toEqual([isAsked, kind]);
});
