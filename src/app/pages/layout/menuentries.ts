import type { MenuModuleItem } from '../../model/domain';

const NEVER_SHOWN = ['NO MENU', 'SUPPORT'];

/** The learner's modules that get an entry. A scanner needs the phone's camera. */
export function learnerEntries(modules: readonly MenuModuleItem[], isPhone: boolean): MenuModuleItem[] {
  return modules.filter(({ Name }) => {
    const name = String(Name).toUpperCase();
    return !NEVER_SHOWN.includes(name) && (isPhone || name !== 'QRCODESCANNER');
  });
}

/** The top level of the administration's menu. */
export function administrationEntries(nodes: readonly MenuModuleItem[], isPhone: boolean): MenuModuleItem[] {
  return learnerEntries(nodes, isPhone).filter(({ Parent_ID }) => String(Parent_ID) === '0');
}

const ICONS: Readonly<Record<string, string>> = {
  assess: 'test',
  badges: 'award',
  download: 'down',
  feedback: 'talk',
  learningpath: 'route',
  library: 'shelf',
  vorode: 'book',
};

/** Icon of the module that lies at the path. */
export const iconOf = (path: string): string => ICONS[path.split('/')[1]] ?? 'flag';
