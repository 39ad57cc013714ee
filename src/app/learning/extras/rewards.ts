import { Component, inject, type Type, ViewContainerRef } from '@angular/core';
import { CourseGuests } from './guests';

/** Shows the points and badges that the learner has just earned, one after the other. */
@Component({ selector: 'app-rewards', template: '' })
export class Rewards {
  private readonly guests = inject(CourseGuests, { optional: true });
  private readonly place = inject(ViewContainerRef);
  private showing?: Promise<void>;

  showPointPopup(): Promise<void> {
    return (this.showing ??= this.showAll().finally(() => (this.showing = undefined)));
  }

  private async showAll(): Promise<void> {
    const points = await this.guests?.pointsPopup?.();
    while (points && (await this.showPoints(points)));
    const badge = await this.guests?.badgePopup?.();
    if (!badge) return;
    const { instance, destroy } = this.create(badge);
    const closed = new Promise<void>((close) => instance.onCloseBadge.subscribe(() => close()));
    instance.showBadgeAnimation();
    await closed;
    destroy();
  }

  /** Whether there were any: then there may be more. */
  private async showPoints(
    popup: Awaited<ReturnType<NonNullable<CourseGuests['pointsPopup']>>>,
  ): Promise<boolean> {
    const { instance, destroy } = this.create(popup);
    const closed = new Promise<void>((close) => instance.onClosePoints.subscribe(() => close()));
    instance.showPointsAnimation();
    await closed;
    destroy();
    return instance.points === 1;
  }

  private create<T>(popup: Type<T>) {
    const component = this.place.createComponent(popup);
    component.changeDetectorRef.detectChanges();
    return { instance: component.instance, destroy: () => component.destroy() };
  }
}
