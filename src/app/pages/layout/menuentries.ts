import { hasScreen } from '../../appservices/homemodule';
import { moduleAt } from '../../learning/modules';
import type { MenuModuleItem } from '../../model/domain';

const NEVER_SHOWN = ['', 'NO MENU', 'SUPPORT'];

/** The learner's modules that get an entry: those with one of the `screens`. */
export function learnerEntries(
  modules: readonly MenuModuleItem[],
  isPhone: boolean,
  screens: ReadonlySet<string>,
): MenuModuleItem[] {
  return modules.filter(({ Name, path }) => hasScreen(path, screens) && isShown(Name, isPhone));
}

/** The top level of the administration's menu. */
export function administrationEntries(nodes: readonly MenuModuleItem[], isPhone: boolean): MenuModuleItem[] {
  return nodes.filter(({ Name, Parent_ID }) => String(Parent_ID) === '0' && isShown(Name, isPhone));
}

/** A scanner needs the phone's camera. */
function isShown(label: unknown, isPhone: boolean): boolean {
  const name = String(label ?? '').toUpperCase();
  return !NEVER_SHOWN.includes(name) && (isPhone || name !== 'QRCODESCANNER');
}

/** Icon of the module that lies at the path. */
export const iconOf = (path: string): string => moduleAt(partOf(path))?.icon ?? 'flag';

const partOf = (path: unknown) => String(path).replace(/^\//, '').split('/')[0];
