import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';

/**
 * Whether the app works for the user who is logged in: from `onLogin` to `onLogout`. A stored token does not tell: it
 * may already be that of the next user, while the former one's data still waits for its purge.
 */
export class OpenSessionClass {
  private isAnnounced = false;

  constructor(private readonly bus: EventBus = Broadcast) {}

  /** Subscribes first, so that every other listener of the two events finds the new state. */
  install(): void {
    this.bus.on(CalverinEvents.onLogin, undefined, () => void (this.isAnnounced = true), undefined, true);
    this.bus.on(CalverinEvents.onLogout, undefined, () => void (this.isAnnounced = false), undefined, true);
  }

  /** An arrow function, because callers pass it around without its object. */
  isOpen = (): boolean => this.isAnnounced;
}

export const OpenSession = new OpenSessionClass();
