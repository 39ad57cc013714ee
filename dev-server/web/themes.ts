import { strToU8, zipSync } from 'fflate';
import type { Tenant } from '../world.ts';

/** The organisation's colours, or a sheet that knows nothing of this client's properties. */
export function themeFiles(tenant: Tenant): Readonly<Record<string, string>> {
  const { brand, onBrand, brandSoft, sheet } = tenant.theme;
  return {
    'style.css':
      sheet ?? `:root {\n  --brand: ${brand};\n  --on-brand: ${onBrand};\n  --brand-soft: ${brandSoft};\n}\n`,
    'responsive.css': `/* ${tenant.name} keeps the usual layout on small screens. */\n`,
  };
}

/** What a phone unpacks into its own folder of the organisation. */
export function themePackage(tenant: Tenant): Buffer {
  const files = Object.entries(themeFiles(tenant)).map(([name, css]) => [`CSS/custom/${name}`, strToU8(css)]);
  return Buffer.from(zipSync(Object.fromEntries(files)));
}

const font = 'Segoe UI,Roboto,Arial,sans-serif';

/** No wider than the name needs, so that it stands at the edge also where pages run from right to left. */
export const logo = ({ name, theme }: Tenant) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${41 + Math.ceil(name.length * 9.4)} 32" role="img" aria-label="${name}">${theme.mark}<text x="41" y="21.5" font-family="${font}" font-size="15.5" font-weight="700" fill="#14242c">${name}</text></svg>`;

export const mark = ({ theme }: Tenant) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32">${theme.mark}</svg>`;

const disc = (colour: string, sign = '') =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32"><circle cx="16" cy="16" r="14" fill="#fff" stroke="${colour}" stroke-width="4"/>${sign}</svg>`;

/** Of a step in a learning path, by its state. */
export const stepPictures: Readonly<Record<string, string | undefined>> = {
  'learningpath_notStarted.svg': disc('#9fb0bb'),
  'learningpath_inprogress.svg': disc('#1c4f7c', '<path d="M16 8a8 8 0 0 1 0 16z" fill="#1c4f7c"/>'),
  'learningpath_completed.svg': disc('#2f7d4f', '<circle cx="16" cy="16" r="8" fill="#2f7d4f"/>'),
};
