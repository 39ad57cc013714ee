import type { MultiTenancy } from '../appservices/multitenancy';
import { pageKind } from '../pagekind';

/** A single-module tenant has no menu. A b2c tenant ships several templates and shows one. */
export function fitToTenant({
  currentDomainModel,
  currentDomainTemplate,
  isCompleteVersion,
}: MultiTenancy): void {
  if (isCompleteVersion === 'no' && !pageKind().admin) {
    document.querySelector<HTMLElement>('app-aside-nav')?.style.setProperty('display', 'none');
  }
  if (currentDomainModel !== 'b2c') return;
  for (const template of document.querySelectorAll<HTMLElement>('[id^="template"]')) {
    const isChosen = template.id.startsWith(currentDomainTemplate);
    template.style.display = isChosen ? 'block' : 'none';
    if (!isChosen) {
      template.replaceChildren();
      template.className = '';
    }
  }
}
