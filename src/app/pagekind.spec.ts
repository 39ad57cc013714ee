import { pageKind } from './pagekind';

const kind = { admin: false, launch: false, signOn: false };

it.each([
  ['https://learn.association.example/login', kind],
  ['https://admin.home.sso.example/', kind],
  ['https://learn.example/sso/abc?x=1', { ...kind, signOn: true }],
  ['https://learn.example/initiatesso', { ...kind, signOn: true }],
  ['https://learn.example/b2b/vorode?returnUrl=/sso#/admin', kind],
  ['https://learn.example/b2b/sso', kind],
  ['https://learn.example/b2b/launchmedia?_url=x', { ...kind, launch: true }],
  ['https://learn.example/admin/subpagelist/home', { ...kind, admin: true }],
])('judges %s by the beginning of its path', (address, expected) =>
  expect(pageKind(address)).toEqual(expected),
);
