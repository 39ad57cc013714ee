import { isSignal, type Type, type ViewContainerRef } from '@angular/core';

/** Creates the component in the container that the host keeps under that name, as a field or a view query. */
export function createIn(host: object, container: string, component: Type<unknown>): void {
  const place = containerOf(host, container);
  place?.clear();
  place?.createComponent(component).changeDetectorRef.detectChanges();
}

/** Undefined when the host has no such container, or does not show it now. */
export function containerOf(host: object, name: string): ViewContainerRef | undefined {
  const member: unknown = Reflect.get(host, name);
  return (isSignal(member) ? member() : member) as ViewContainerRef | undefined;
}
