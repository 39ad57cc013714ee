import { DestroyRef, inject, type Signal, signal } from '@angular/core';

const MINUTE = 60_000;

/** Changes with the day, for what a page shows by the date: some stay open over night. */
export function today(): Signal<string> {
  const day = signal(new Date().toDateString());
  const timer = setInterval(() => day.set(new Date().toDateString()), MINUTE);
  inject(DestroyRef).onDestroy(() => clearInterval(timer));
  return day.asReadonly();
}
