import { Component, effect, inject, input, output, signal } from '@angular/core';
import { AppBaseComponent } from '../../../../appbase';
import { MultilingualModule } from '../../../../appservices/multilingual';
import { Icon } from '../../../../icon';
import type { VorodeCourse } from '../../../../learning/courses/course';
import { PhoneList } from '../../../../learning/offline/phonelist';

/** Offers to send what the learner did in the course while the phone was off line, as long as it waits. */
@Component({
  selector: 'app-unsentresults',
  imports: [Icon, MultilingualModule],
  template: `
    @if (showSyncbtn()) {
      <button class="btn" type="button" (click)="SyncedAlldata()">
        <app-icon name="reset" />{{ 'SENDWHATWAITS' | translate }}
      </button>
    }
  `,
  host: { style: 'display: contents' },
})
export class UnsentResults extends AppBaseComponent {
  /** As it was loaded last: each time it is asked anew what waits. */
  readonly course = input.required<VorodeCourse>();
  readonly sent = output();

  private readonly phoneList = inject(PhoneList);
  protected readonly showSyncbtn = signal(false);

  constructor() {
    super();
    effect(() => void this.look(this.course()));
  }

  protected async SyncedAlldata(): Promise<void> {
    if ((await this.phoneList.sendNow()) !== undefined) this.sent.emit();
  }

  private async look(course: VorodeCourse): Promise<void> {
    const isWaiting = this.phoneList.isInUse && (await this.phoneList.hasUnsentResults(course.id));
    if (course === this.course()) this.showSyncbtn.set(isWaiting);
  }
}
