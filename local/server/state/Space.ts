import { EventFeed, type StoredEvent } from './EventFeed.ts';
import { Faults } from '../http/Faults.ts';
import type { FileStore } from './FileStore.ts';
import type { Item } from './Item.ts';
import { ItemStore } from './ItemStore.ts';
import { Rights } from '../Rights.ts';
import { Sessions } from '../Sessions.ts';

/** The content of a space's file. */
export interface SpaceData {
  items: Item[];
  events?: StoredEvent[];
  sessions?: ConstructorParameters<typeof Sessions>[0];
  [savedState: string]: unknown;
}

/** The data, sessions, sockets and faults behind one address. For the state of a single topic see `spaceState.ts`. */
export class Space {
  readonly items: ItemStore;
  readonly sessions: Sessions;
  readonly feed: EventFeed;
  readonly faults = new Faults();
  /** The values of `savedState`, by name. */
  readonly savedStates: Record<string, unknown>;

  constructor(
    { items, events, sessions, ...savedStates }: SpaceData,
    /** Uploaded files. */
    readonly files: FileStore,
    readonly saveSoon: () => void,
  ) {
    this.items = new ItemStore(items);
    this.sessions = new Sessions(sessions);
    this.feed = new EventFeed((userId) => {
      const rights = new Rights(this.items, userId);
      return (event) => rights.mayReceive(event);
    }, events);
    this.savedStates = savedStates;
  }

  toJSON(): object {
    const { items, feed, sessions, savedStates } = this;
    return { ...savedStates, items: [...items], events: feed, sessions };
  }
}
