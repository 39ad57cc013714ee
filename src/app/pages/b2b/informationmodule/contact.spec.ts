import { contactOf } from './contact';

const contact = (settings: Readonly<Record<string, readonly string[]>>) =>
  contactOf({
    domainSetting: (key) =>
      (settings[key] ?? ['']).map((SwitchValue) => ({ SwitchKey: key, SwitchName: '', SwitchValue })),
  });

it('shows what the organisation wants to be reached by', () => {
  const numbers = { txtPhone: ['22 555  41 '], txtFax: ['22 556'] };
  expect(contact({ ...numbers, chkShowPhoneOrFax: ['Phone'] }).call).toEqual({ phoneNo: '22-555--41' });
  expect(contact({ ...numbers, rbtShowPhoneAndFax: ['NO'] }).call).toEqual({});
  expect(contact({ chkShowPhoneOrFax: ['Phone', 'Fax'], rbtShowPhoneAndFax: ['No'] }).call).toBeUndefined();
  expect(contact({ txtVisit: ['-'] }).visit).toBeUndefined();
  expect(contact({ txtVisit: ['javascript:alert(1)'], txtWebsiteURLAdditionalText: ['NA'] }).visit).toEqual({
    websiteUrl: 'javascript:alert(1)',
    link: '',
    websiteTextVale: '',
  });
});
