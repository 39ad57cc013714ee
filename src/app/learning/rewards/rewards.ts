/*
 * Loads both popups on demand, shows points until none are left, then the badge, and destroys the
 * two. It goes by their outputs, not by the promises of their show methods.
 */
import { Component, DestroyRef, inject, type OutputRef, ViewContainerRef } from '@angular/core';

/** Shows the points and badges that the learner has just earned, one after the other. */
@Component({ selector: 'app-rewards', template: '', styles: ':host { display: none }' })
export class Rewards {
  /**
   * Popups are created as siblings of the host, so its `display: none` does not hide them.
   */
  private readonly place = inject(ViewContainerRef);
  private readonly destroyRef = inject(DestroyRef);
  private showing?: Promise<void>;

  showPointPopup(): Promise<void> {
    // Calls during a round share its promise; the next call after it starts a new one.
    return (this.showing ??= this.showAll().finally(() => (this.showing = undefined)));
  }

  private async showAll(): Promise<void> {
    const [{ PointAnimationComponent }, { BadgePopupAnimationComponent }] = await Promise.all([
      import('./pointanimation'),
      import('./badgeanimation'),
    ]);
    if (this.destroyRef.destroyed) return;
    const points = this.place.createComponent(PointAnimationComponent);
    const badge = this.place.createComponent(BadgePopupAnimationComponent);
    // Renders both now, because their show methods read a required view child.
    for (const popup of [points, badge]) popup.changeDetectorRef.detectChanges();
    do {
      const closed = next(points.instance.onClosePoints);
      void points.instance.showPointsAnimation();
      await closed;
    } while (points.instance.points === 1);
    const closed = next(badge.instance.onCloseBadge);
    void badge.instance.showBadgeAnimation();
    await closed;
    points.destroy();
    badge.destroy();
  }
}

const next = <T>(output: OutputRef<T>) => new Promise<T>((arrived) => output.subscribe(arrived));
