import { inject, Service } from '@angular/core';
import { PhoneTracker, Platform } from '../../../device';
import { AppSessionObject } from '../../appsessionobjects/appsessionobject';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { CommonService } from '../../common/common';
import type { SettingKey } from '../../model/settingkey';
import type { EventTexts } from './eventlog';

/** What the tag manager's data layer takes. */
export type DataLayerRecord = Record<string, unknown>;

/** The page's doors to the outside services. One that is missing is passed by in silence. */
interface TrackedPage {
  readonly loadGTMScript?: (containerCode: string, platform: string) => void;
  readonly loadMatomoScript?: (siteId: string, platform: string) => void;
  readonly sendDataToMatomo?: (
    userCode: string,
    category: string,
    action: string,
    name: string,
    value: string,
    platform: string,
  ) => void;
  readonly loadGAScript?: (kind: number) => void;
  readonly ganalytics?: (...command: unknown[]) => void;
  readonly dataLayer?: DataLayerRecord[];
}

const page = globalThis as TrackedPage;
const startDelay = 1000;
const timing = { milliseconds: 5000, variable: 'LaunchTime Interval1', label: 'LaunchTime Interval2' };

/** Passes event logs and screen views on to the analytics services that the tenant has switched on. */
@Service()
export class AnalyticsService {
  private readonly _appSessionObject = inject(AppSessionObject);
  private readonly _commonService = inject(CommonService);
  private readonly platform = inject(Platform);
  private readonly phoneTracker = inject(PhoneTracker);

  initializeGoogleAnalytics(): void {
    attempt(async () => {
      if (this._commonService.isMobile()) {
        if (!(await this.startPhoneTracker())) return;
        await this.phoneTracker.screen('appName');
        await this.nameUser();
      } else if (await this.setting('txtGoogleTrackingID')) {
        page.loadGAScript?.(2);
        await later(startDelay);
        await this.command('create', await this.setting('txtGoogleTrackingID'), 'auto');
        const userCode = this.userCode();
        if (userCode) await this.command('set', 'userId', userCode);
      }
    });
    attempt(async () => {
      const containerCode = await this.setting('txtGoogleTagManagerID');
      if (containerCode) page.loadGTMScript?.(containerCode, this.platformName());
    });
    attempt(async () => {
      const siteId = await this.webTrackerSite();
      if (siteId) page.loadMatomoScript?.(siteId, this.platformName());
    });
  }

  /** With a record the tag manager hears of the event too. */
  async setGoogleAnalyticsEventLog(texts: EventTexts, record?: DataLayerRecord): Promise<true> {
    const [LogType, SectionType, Action, Message, , ActionStatus] = texts;
    attempt(async () => {
      if (!this._commonService.isMobile()) {
        const hit = {
          hitType: 'event',
          eventCategory: LogType,
          eventAction: Message,
          eventLabel: SectionType,
        };
        await this.command('send', hit);
        await this.command('send', 'timing', LogType, timing.variable, timing.milliseconds, timing.label);
      } else if (LogType && (await this.startPhoneTracker())) {
        attempt(() => this.nameUser());
        await later(startDelay);
        await this.phoneTracker.event(LogType, Action, SectionType);
        await this.phoneTracker.timing(LogType, timing.milliseconds, timing.variable, timing.label);
      }
    });
    attempt(async () => {
      const userCode = this.userCode();
      if (userCode && (await this.webTrackerSite())) {
        page.sendDataToMatomo?.(userCode, LogType, Message, SectionType, ActionStatus, this.platformName());
      }
    });
    if (record) {
      const { comments, message, module, ...told } = record;
      await this.pushOnDataLayer(told);
    }
    return true;
  }

  /** Puts a page event or an event record on the tag manager's data layer. */
  async pushOnDataLayer(record: DataLayerRecord): Promise<void> {
    if (await this.setting('txtGoogleTagManagerID')) {
      page.dataLayer?.push({ ...record, platform: this.platformName() });
    }
  }

  setGoogleAnalyticsScreenPageView(title: string, path: string, location: string): void {
    attempt(async () => {
      if (!this._commonService.isMobile()) {
        await this.command('send', { hitType: 'pageview', title, location, page: path });
      } else if (title && (await this.startPhoneTracker())) {
        await later(startDelay);
        await this.phoneTracker.screen(location);
      }
    });
  }

  /** Started anew for each hit, so that a changed tracking id counts at once. */
  private async startPhoneTracker(): Promise<boolean> {
    await this.platform.ready();
    const id = await this.setting('txtGoogleTrackingID');
    if (id) await this.phoneTracker.start(id);
    return !!id;
  }

  private async nameUser(): Promise<void> {
    const userCode = this.userCode();
    if (userCode) await this.phoneTracker.user(userCode);
  }

  private async command(...command: unknown[]): Promise<void> {
    if (await this.setting('txtGoogleTrackingID')) page.ganalytics?.(...command);
  }

  private async webTrackerSite(): Promise<string | undefined> {
    const isOn = (await this.setting('rbtMatomoAnalytics')) === 'Yes';
    return isOn ? this.setting('txtMatomoSiteID') : undefined;
  }

  /** Undefined when the tenant has switched the setting off. */
  private async setting(key: SettingKey): Promise<string | undefined> {
    const value = await this._appSessionObject.settingValue(key);
    return ['', '-', 'NA'].includes(value) ? undefined : value;
  }

  private userCode(): string {
    return this._appSessionObject.text(enAppSession.UserCode);
  }

  private platformName(): 'iOS' | 'Android' | 'browser' {
    const { system } = this.platform;
    return system === 'ios' ? 'iOS' : system === 'android' ? 'Android' : 'browser';
  }
}

function attempt(step: () => Promise<void>): void {
  step().catch((failure: unknown) => console.debug('An analytics service failed', failure));
}

function later(milliseconds: number): Promise<void> {
  return new Promise((resume) => setTimeout(resume, milliseconds));
}
