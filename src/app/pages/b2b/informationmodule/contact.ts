import { Component, inject, resource } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Windows } from '../../../../device';
import { AppBaseComponent } from '../../../appbase';
import { PageCodes } from '../../../appservices/logging/pagecodes';
import { openScreen } from '../../../appservices/openscreen';
import type { AppSessionObject } from '../../../appsessionobjects/appsessionobject';
import { webAddress } from '../../../common/addresses';
import { Icon } from '../../../icon';
import type { SettingKey } from '../../../model/settingkey';

/** Where the organisation's training people can be found. */
@Component({
  selector: 'app-index',
  imports: [Icon, TranslatePipe],
  templateUrl: './contact.html',
  styles: `
    :host {
      display: contents;
    }
    .row {
      align-items: start;
      padding-block: var(--space-4);
    }
    h2 {
      font-size: var(--text-s);
    }
    .row__text {
      overflow-wrap: anywhere;
    }
  `,
})
export class ContactComponent extends AppBaseComponent {
  private readonly windows = inject(Windows);
  protected readonly contact = resource({ loader: () => this.load() });

  constructor() {
    super();
    openScreen({
      page: PageCodes.PG_B2B_USER_CONTACTUS,
      trail: () => [
        {
          label: 'CONTACTUS',
          address: '/contact',
          title: 'CONTACTUS',
          module: 'contact',
          icon: 'breadCrumb_contact',
          isRoot: true,
        },
      ],
    });
  }

  protected openLink(click: Event): void {
    click.preventDefault();
    this.windows.openSystemBrowser((click.currentTarget as HTMLAnchorElement).href);
  }

  private async load() {
    await this._base._commonService.isAppInitialized();
    return contactOf(this._base._appSessionObject);
  }
}

/** What the settings give. Undefined parts have no place on the page; empty ones do. */
export function contactOf(session: Pick<AppSessionObject, 'domainSetting'>) {
  const values = (key: SettingKey) => session.domainSetting(key).map(({ SwitchValue }) => SwitchValue);
  const numbers = values('chkShowPhoneOrFax');
  const number = (kind: string, key: SettingKey) =>
    numbers.includes(kind) ? values(key)[0].trim().replaceAll(' ', '-') : undefined;
  const [website] = values('txtVisit');
  const [about] = values('txtWebsiteURLAdditionalText');
  return {
    postalAddress: values('tfMailTo')[0],
    emailTo: values('txtEmailTo')[0],
    call:
      values('rbtShowPhoneAndFax')[0] === 'No'
        ? undefined
        : { phoneNo: number('Phone', 'txtPhone'), faxNo: number('Fax', 'txtFax') },
    visit:
      website === '-'
        ? undefined
        : {
            websiteUrl: website,
            link: webAddress(website),
            websiteTextVale: about === 'NA' ? '' : about,
          },
  };
}
