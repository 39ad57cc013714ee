import { Component, inject, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { MultilingualModule } from '../../../appservices/multilingual';
import { NavigationService } from '../../../appservices/navigation';
import { AppGuard } from '../../../auth/guards';
import { CommonService } from '../../../common/common';
import { isInAdministrationFrame } from '../../../pagekind';

/** Where every address of the signed-in area ends that leads nowhere. A phone has no address to mend: it goes home. */
@Component({
  selector: '.m-wrapper',
  imports: [MultilingualModule, RouterLink],
  templateUrl: './not-found.html',
})
export class NotFoundComponent {
  private readonly guard = inject(AppGuard);
  private readonly navigation = inject(NavigationService);
  protected readonly showContent = signal(false);

  constructor() {
    if (inject(CommonService).isMobile()) void this.goHome();
    else {
      if (isInAdministrationFrame()) (window.top ?? window).location.href = '/admin/admin_home.aspx';
      this.showContent.set(true);
    }
  }

  private async goHome(): Promise<void> {
    const home = await this.guard.getDefaultUrl();
    // Without any module the start page is this one.
    if (home === '/index') this.showContent.set(true);
    else await this.navigation.navigate([home]);
  }
}
