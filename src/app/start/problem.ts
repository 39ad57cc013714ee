import { HttpErrorResponse } from '@angular/common/http';
import { Component, computed, DestroyRef, inject, Service, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { UnknownTenant } from '../appservices/multitenancy';
import { isServed } from '../appservices/parts';
import { Network } from '../../device';
import { pageKind } from '../pagekind';
import { arrivalAddress } from '../pagescripts/arrival';

/** Title and advice are translation keys. Where no language may be loaded either, they are readable as they are. */
const TEXTS = {
  offline: ['Network Error', 'Please check your network connection and try again'],
  signedout: ['Network Error', 'Connect once and sign in. What you did is kept on this phone.'],
  refused: ['TECHNICALERROR', 'TECHNICALISSUES'],
  clock: ['TECHNICALERROR', 'CHECKDATEANDTIME'],
  unknown: ['No academy at this address', 'Check how the address is written, or ask whoever gave it to you'],
  maintenance: ['We are improving things', 'The academy is closed for a short while'],
  nowhere: ['This page does not exist', 'The address may be old or mistyped'],
} as const;

export type ProblemKind = keyof typeof TEXTS;

/** What keeps the learner from seeing any page, if anything does. */
@Service()
export class Obstacle {
  readonly kind = signal<ProblemKind | undefined>(undefined);
}

/** Signatures name a time. A server that refuses them may know a quite different one. */
const MOST_CLOCK_DIFFERENCE_MS = 3_600_000;

/** What keeps the academy from opening when its settings cannot be had. */
export function problemOf(failure: unknown): ProblemKind {
  if (failure instanceof UnknownTenant) return 'unknown';
  // Gateways answer with a 504 in the place of a silent server.
  if (!(failure instanceof HttpErrorResponse) || failure.status < 400 || failure.status === 504)
    return 'offline';
  const difference = Math.abs(Date.parse(failure.headers.get('date') ?? '') - Date.now());
  return difference > MOST_CLOCK_DIFFERENCE_MS ? 'clock' : 'refused';
}

/** Tells why nothing can be shown, and gives a way on. */
@Component({
  selector: 'app-problem',
  imports: [TranslatePipe],
  template: `
    <div class="empty" data-tone="error" role="alert">
      <svg class="empty__art" viewBox="0 0 88 88" aria-hidden="true">
        <circle cx="44" cy="44" r="36" />
        <circle
          class="mark"
          cx="44"
          cy="44"
          r="36"
          pathLength="100"
          stroke-dasharray="64 100"
          transform="rotate(-90 44 44)"
        />
        <path class="mark" d="M44 30v17M44 58v.1" />
      </svg>
      <h1>{{ texts()[0] | translate }}</h1>
      <p>{{ texts()[1] | translate }}</p>
      <button class="btn btn--main" type="button" [disabled]="isTrying()" (click)="refresh()">
        @if (isTrying()) {
          <span class="spinner" aria-hidden="true"></span>
        }
        {{ 'Refresh' | translate }}
      </button>
    </div>
  `,
  styles: `
    :host {
      position: fixed;
      inset: 0;
      z-index: calc(var(--z-loader) + 2);
      display: grid;
      place-items: center;
      overflow: auto;
      background: var(--canvas);
    }
  `,
})
export class Problem {
  private readonly kind = inject(Obstacle).kind;
  protected readonly texts = computed(() => TEXTS[this.kind() ?? 'offline']);
  protected readonly isTrying = signal(false);

  constructor() {
    // The organisation gives pages their title; without one the browser would show the address.
    document.title ||= this.texts()[0];
    const unwatch = inject(Network).onChange((change) => {
      if (change === 'returned' && this.texts()[0] === 'Network Error') void this.refresh();
    });
    inject(DestroyRef).onDestroy(unwatch);
  }

  /** Begins the whole page anew, but only once the server answers: a browser's own error page has no way back. */
  protected async refresh(): Promise<void> {
    this.isTrying.set(true);
    const isThere = await isServed('/');
    this.isTrying.set(false);
    if (!isThere) return;
    if (this.kind() === 'nowhere') location.href = '/';
    // The address no longer says what the link brought.
    else if (pageKind().signOn) location.replace(arrivalAddress());
    else location.reload();
  }
}
