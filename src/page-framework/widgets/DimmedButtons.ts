import { Broadcast } from '~/kernel/base/Broadcast';
import { onRightsChanged } from '~/access/onRightsChanged';
import { ApplicationEvents } from '~/vocabulary/events/ApplicationEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
import type { Elements } from '../dom/dom';

/**
 * Dims the buttons of older pages that the user has no right to use. They get `aria-disabled` and not `disabled`, so a
 * tap still reaches their handler, which shows why it refuses.
 */
export class DimmedButtonsClass {
  /** Weak, because a page that is drawn again drops its buttons without telling anybody. */
  private readonly buttons = new Set<WeakRef<HTMLElement>>();
  private readonly checks = new WeakMap<HTMLElement, () => boolean>();

  install(): void {
    onRightsChanged(() => this.update());
    Broadcast.on([RouteEvents.changed, ApplicationEvents.currentProjectUpdated], () => this.update());
    // The rights on a moved project arrive before its move, and match its path only after that.
    Broadcast.on(ProjectEntriesEvents.onProjectUpdated, () => queueMicrotask(() => this.update()));
  }

  /** `isAllowed` is called now, and again whenever the rights or the current project may have changed. */
  dimUnless(buttons: Elements, isAllowed: () => boolean): void {
    for (const button of buttons) {
      this.buttons.add(new WeakRef(button));
      this.checks.set(button, isAllowed);
      this.draw(button);
    }
  }

  private update(): void {
    for (const reference of this.buttons) {
      const button = reference.deref();
      if (button) this.draw(button);
      else this.buttons.delete(reference);
    }
  }

  private draw(button: HTMLElement): void {
    if (this.checks.get(button)!()) button.removeAttribute('aria-disabled');
    else button.setAttribute('aria-disabled', 'true');
  }
}

export const DimmedButtons = new DimmedButtonsClass();
