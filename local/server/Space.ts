import { EventFeed, type StoredEvent } from './EventFeed.ts';
import { Faults } from './Faults.ts';
import type { Item } from './Item.ts';
import { ItemStore } from './ItemStore.ts';
import { mayReceive } from './mayReceive.ts';
import { Sessions } from './Sessions.ts';

export interface SpaceData {
  items: Item[];
  events?: StoredEvent[];
  sessions?: ConstructorParameters<typeof Sessions>[0];
  passwords?: Record<string, string>;
}

/** A world of its own behind one address: data, logins, sockets and faults. */
export class Space {
  readonly items: ItemStore;
  readonly sessions: Sessions;
  readonly feed: EventFeed;
  readonly faults = new Faults();
  /** Digests of the passwords that users have set; the others have those of the sample. */
  readonly passwords: Record<string, string>;
  /** Wrong passwords in a row, by e-mail. */
  readonly failedLogins = new Map<string, number>();

  constructor({ items, events, sessions, passwords = {} }: SpaceData) {
    this.items = new ItemStore(items);
    this.sessions = new Sessions(sessions);
    this.feed = new EventFeed((userId, event) => mayReceive(this.items, userId, event), events);
    this.passwords = passwords;
  }

  toJSON(): object {
    const { items, feed, sessions, passwords } = this;
    return { items: [...items], events: feed, sessions, passwords };
  }
}
