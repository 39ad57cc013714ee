import type { Example } from './example.ts';
import { places } from './signup.ts';

export type Datum = {
  readonly id: number;
  readonly name: string;
  /** The row of the same tree that it hangs below. */
  readonly parentId?: number;
  /** The row of the master above that it belongs to. */
  readonly of?: number;
};
export type PortalMaster = {
  readonly id: number;
  readonly name: string;
  readonly view: 'TreeView' | 'ListView';
  /** The master that narrows it. */
  readonly above?: number;
  readonly data: readonly Datum[];
};

const regions: Datum[] = [];
const cities: Datum[] = [];
for (const [country, states] of Object.entries(places)) {
  const parentId = regions.push({ id: 100 + regions.length, name: country }) + 99;
  for (const [state, names] of Object.entries(states)) {
    const of = regions.push({ id: 100 + regions.length, name: state, parentId }) + 99;
    for (const name of Object.keys(names)) cities.push({ id: 200 + cities.length, name, of });
  }
}

/** What the portal knows about people, in the order in which it asks. */
export const portalMasters: readonly PortalMaster[] = [
  { id: 11, name: 'Region', view: 'TreeView', data: regions },
  { id: 12, name: 'City', view: 'ListView', above: 11, data: cities },
  {
    id: 13,
    name: 'Department',
    view: 'ListView',
    data: [
      { id: 301, name: 'Kitchen' },
      { id: 302, name: 'Deck' },
      { id: 303, name: 'Guest desk' },
    ],
  },
  {
    id: 14,
    name: 'Team',
    view: 'TreeView',
    above: 13,
    data: [
      { id: 401, name: 'Galley', of: 301 },
      { id: 402, name: 'Bakery', of: 301, parentId: 401 },
      { id: 403, name: 'Mooring', of: 302 },
      { id: 404, name: 'Cargo', of: 302 },
      { id: 405, name: 'Lashing', of: 302, parentId: 404 },
      { id: 406, name: 'Tickets', of: 303 },
      { id: 407, name: 'Lost property', of: 303 },
    ],
  },
];

export const portalMastersAddress = '/portal/masterdata';
export const portalMasterExamples: readonly Example[] = [
  {
    host: 'harbour.example',
    path: portalMastersAddress,
    about: 'Web portal: choose region, city, department and team',
  },
];
