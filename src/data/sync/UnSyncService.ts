import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { debounce } from '~/kernel/values/debounce';
import { OpenSession } from '~/server/session/OpenSession';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import type { AbstractContext } from '../core/AbstractContext';

/** A context that no server event reaches. On a phone it fills its table itself. */
export interface UnsyncedContext extends Pick<AbstractContext, 'hasPermission'> {
  writeData?(): unknown;
}

const LOGIN_BURST_MS = 200;

/** Tells the contexts outside of the sync when to fill their tables: at each login. */
export class UnSyncService {
  constructor(
    private readonly contexts: readonly UnsyncedContext[],
    private readonly isSessionOpen: () => boolean = OpenSession.isOpen,
    private readonly bus: EventBus = Broadcast,
  ) {}

  install(): void {
    const write = debounce(() => {
      if (!this.isSessionOpen()) return;
      for (const context of this.contexts) if (context.hasPermission()) context.writeData?.();
    }, LOGIN_BURST_MS);
    this.bus.on(CalverinEvents.onLogin, () => write());
    // The login at the start may be over by now.
    if (this.isSessionOpen()) write();
  }
}
