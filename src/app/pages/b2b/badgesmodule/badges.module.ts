import { afterNextRender, Component, viewChild } from '@angular/core';
import type { Routes } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { PageCodes } from '../../../appservices/logging/pagecodes';
import { openScreen } from '../../../appservices/openscreen';
import { BadgePopupAnimationComponent } from '../../../learning/rewards/badgeanimation';
import { BodyFrameComponent } from '../../layout/bodyframe';

/** Shows the badge that is new, if there is one. The server keeps no list of the others for learners. */
@Component({
  selector: 'app-badges',
  imports: [BadgePopupAnimationComponent, TranslatePipe],
  template: `
    <h1>{{ 'BADGES' | translate }}</h1>
    <p class="soft">{{ 'NEWBADGESSHOWHERE' | translate }}</p>
    <app-badgePopupAnimation #badge />
  `,
})
export class BadgesComponent {
  private readonly badge = viewChild.required<BadgePopupAnimationComponent>('badge');

  constructor() {
    openScreen({
      page: PageCodes.PG_B2B_USER_BADGES_INDEX,
      log: ['BADGES', 'BADGES', 'NAVIGATEBUTTONCLICKED', 'USERCLICKEDNAVIGATE'],
      trail: () => [{ label: 'BADGES', title: 'BADGES', module: 'badges', address: '/badges', isRoot: true }],
    });
    afterNextRender(() => void this.badge().showBadgeAnimation());
  }
}

export const BadgesModule: Routes = [
  { path: '', component: BodyFrameComponent, children: [{ path: '', component: BadgesComponent }] },
];
