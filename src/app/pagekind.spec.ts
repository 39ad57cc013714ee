import { pageKind } from './pagekind';

it.each([
  ['https://learn.association.example/login', { admin: false, signOn: false, entry: false }],
  ['https://admin.home.sso.example/', { admin: false, signOn: false, entry: false }],
  ['https://learn.example/sso/abc?x=1', { admin: false, signOn: true, entry: true }],
  ['https://learn.example/initiatesso', { admin: false, signOn: true, entry: false }],
  ['https://learn.example/b2b/lessons', { admin: false, signOn: false, entry: false }],
  ['https://learn.example/admin/subpagelist/home', { admin: true, signOn: false, entry: true }],
])('judges %s by everything but its host', (address, kind) => expect(pageKind(address)).toEqual(kind));
