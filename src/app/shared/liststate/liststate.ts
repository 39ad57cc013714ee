import { Component, computed, DestroyRef, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Network } from '../../../device';
import { NetworkWatch } from '../../common/networkwatch';
import { Icon } from '../../icon';

/** What stands in the place of a list that has nothing to show yet, or at all. Texts are translation keys. */
@Component({
  selector: 'app-liststate',
  imports: [Icon, TranslatePipe],
  templateUrl: './liststate.html',
  // Quick answers come without a flash of grey boxes.
  styles: `
    :host {
      display: contents;
    }
    .tiles[aria-busy] {
      animation: appear 0s 300ms backwards;
    }
    @keyframes appear {
      from {
        visibility: hidden;
      }
    }
  `,
})
export class ListState {
  readonly kind = input.required<'loading' | 'failed' | 'empty'>();
  readonly heading = input('');
  readonly text = input('');
  /** The one way on; without a label there is none. */
  readonly action = input('');
  readonly acted = output();
  private readonly isOffline = inject(NetworkWatch).isOffline;
  protected readonly reason = computed(() =>
    this.kind() === 'failed' && this.isOffline() ? 'Please_check_internet_connectivity' : this.text(),
  );
  protected readonly places = [1, 2, 3, 4, 5, 6];

  /** Once there is a network again, what did not load loads by itself. */
  constructor() {
    const unwatch = inject(Network).onChange((change) => {
      if (change === 'returned' && this.kind() === 'failed' && this.action()) this.acted.emit();
    });
    inject(DestroyRef).onDestroy(unwatch);
  }
}
