import { Component, inject, input, signal } from '@angular/core';
import { AppSessionObject } from '../../appsessionobjects/appsessionobject';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { withoutServerFolder } from '../../common/addresses';
import { CommonService } from '../../common/common';
import { initialsOf } from './headerrules';

/** The learner's photo, or initials where there is none. */
@Component({
  selector: 'app-avatar',
  host: { class: 'avatar' },
  template: `
    <img
      #photo
      alt=""
      [id]="photoId()"
      [attr.src]="userImage"
      [hidden]="!hasPhoto()"
      (load)="hasPhoto.set(!isStandIn(photo.src))"
      (error)="hasPhoto.set(false)"
    />
    @if (!hasPhoto()) {
      <span aria-hidden="true">{{ initials }}</span>
    }
  `,
  styles: `
    :host {
      overflow: hidden;
    }
    img {
      inline-size: 100%;
      block-size: 100%;
      object-fit: cover;
    }
  `,
})
export class Avatar {
  private readonly common = inject(CommonService);
  private readonly session = inject(AppSessionObject);
  /** The profile screen puts a new photo into the picture of this id. */
  readonly photoId = input.required<string>();
  protected readonly userImage = this.photoAddress();
  protected readonly initials = initialsOf(this.session.text(enAppSession.full_name));
  protected readonly hasPhoto = signal(false);
  protected readonly isStandIn = isStandIn;

  private photoAddress(): string | null {
    const photo = withoutServerFolder(this.session.text(enAppSession.UserPhoto));
    if (!photo || isStandIn(photo)) return null;
    const address = this.common.getProcessedUrl(this.session.text(enAppSession.domainUrl), photo);
    return this.common.pathbind(address, 'commonImages');
  }
}

/** The profile leaves such a picture when the learner has taken theirs away. Initials say more. */
const isStandIn = (address: string) => address.includes('/media/img/user_icon.');
