import { EventFeed, type StoredEvent } from './EventFeed.ts';
import { Faults } from './Faults.ts';
import type { FileStore } from './FileStore.ts';
import type { Item } from './Item.ts';
import { ItemStore } from './ItemStore.ts';
import { Rights } from './Rights.ts';
import { Sessions } from './Sessions.ts';

export interface SpaceData {
  items: Item[];
  events?: StoredEvent[];
  sessions?: ConstructorParameters<typeof Sessions>[0];
  passwords?: Record<string, string>;
  commands?: StreamCommand[];
}

/** A command of the older stream as it was posted. */
export interface StreamCommand {
  id: string;
  userId: string;
  type: string;
  data: unknown;
}

export interface Mail {
  to: string;
  link: string;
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
  readonly commands: StreamCommand[];
  /** What apps are reading chunk by chunk, by id: it must not change under them. One user may have several at work. */
  readonly manifests = new Map<string, { userId: string; madeAt: number; items: Item[] }>();
  /** Nothing is mailed: the links stand on the console and here, for tests. */
  readonly mails: Mail[] = [];
  /** Whose password a mailed token may set. */
  readonly resetTokens = new Map<string, string>();
  /** When a reminder was last sent, by e-mail. */
  readonly remindedAt = new Map<string, number>();
  /** The plan that each token lets a browser download. */
  readonly downloads = new Map<string, Item>();

  constructor(
    { items, events, sessions, passwords = {}, commands = [] }: SpaceData,
    /** Uploaded files. */
    readonly files: FileStore,
  ) {
    this.items = new ItemStore(items);
    this.sessions = new Sessions(sessions);
    this.feed = new EventFeed((userId) => {
      const rights = new Rights(this.items, userId);
      return (event) => rights.mayReceive(event);
    }, events);
    this.passwords = passwords;
    this.commands = commands;
  }

  sendMail(mail: Mail): void {
    this.mails.push(mail);
    console.log(`A mail to ${mail.to}: ${mail.link}`);
  }

  toJSON(): object {
    const { items, feed, sessions, passwords, commands } = this;
    return { items: [...items], events: feed, sessions, passwords, commands };
  }
}
