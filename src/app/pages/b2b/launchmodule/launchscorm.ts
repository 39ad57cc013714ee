import { Component, DestroyRef, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { BackButton, Files } from '../../../../device';
import { AppBaseComponent } from '../../../appbase';
import { PageCodes } from '../../../appservices/logging/pagecodes';
import { MultiTenancy } from '../../../appservices/multitenancy';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { kept } from '../../../appsessionobjects/kept';
import { Helpers } from '../../../helpers';
import { runTimeObject } from '../../../learning/launch/inpageplay';
import { firstValues } from '../../../learning/offline/attemptrules';
import { PhoneAttempts } from '../../../learning/offline/phoneattempts';
import { SafePipe } from '../../../shared/pipes';

const BACK_PRIORITY = 9999;

/** Shows a downloaded package for other systems, which build its address. What the course reports ends with the page. */
@Component({
  selector: 'app-launchscorm',
  imports: [SafePipe],
  template: `
    @if (courseURL(); as address) {
      <iframe id="courseHolder" allow="autoplay; fullscreen" title="" [src]="address | safe"></iframe>
    }
  `,
  styles: `
    iframe {
      position: fixed;
      inset: 0;
      z-index: var(--z-loader);
      inline-size: 100%;
      block-size: 100%;
      border: 0;
      background: var(--surface);
    }
  `,
})
export class LaunchScormComponent extends AppBaseComponent {
  private readonly _multiTenancy = inject(MultiTenancy);
  private readonly attempts = inject(PhoneAttempts);
  private readonly files = inject(Files);
  private readonly route = inject(ActivatedRoute);
  private readonly values = new Map<string, string>();
  protected readonly courseURL = signal('');

  constructor() {
    super();
    kept.set('shouldClose', 'no');
    const finish = () => kept.set('shouldClose', 'yes');
    const runTime = runTimeObject({
      get: (name) => this.values.get(name) ?? '',
      set: (name, value) => void this.values.set(name, value),
      finish,
      showPDF: () => undefined,
    });
    Object.assign(window, { API: runTime });
    const release = inject(BackButton).register(BACK_PRIORITY, finish);
    inject(DestroyRef).onDestroy(() => {
      release();
      Reflect.deleteProperty(window, 'API');
    });
    this._base._navigation.route = this.route;
    void this.start();
  }

  private async start(): Promise<void> {
    // Calls made before the organisation is known would look as if somebody else had signed them.
    await this._multiTenancy.initMultiTenancy(this._multiTenancy.domainName);
    this._base._loggingService.savePageSession(PageCodes.PG_B2B_USER_VORODE_VORODELAUNCHSCORM);
    const { paramMap } = this.route.snapshot;
    if (paramMap.get('Offline') !== 'Offline') return;
    const address = new URL(paramMap.get('offlineCourseURL') ?? '', location.href).href;
    // The page trusts the address, and anybody can write one.
    if (!address.startsWith(this.files.address(''))) return;
    const courseId = this._base._encryptedStorage.decrypt(paramMap.get('courseId') ?? '');
    const row = await this.attempts.rowFor(courseId);
    if (!row) return;
    const first = firstValues(
      { ...row, LessonStatus: row.LessonStatus || 'incomplete' },
      this._base.session(enAppSession.UserAccountID),
      this._base.session(enAppSession.full_name),
    );
    for (const [name, value] of Object.entries(first)) this.values.set(name, value);
    Helpers.setLoading(false);
    this.courseURL.set(address);
  }
}
