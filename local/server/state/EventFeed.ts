import { newId } from './newId.ts';
import type { ServerEvent } from '~/data/sync/ServerEvent';

export type Server = 'main' | 'platform';

/** An open event socket. */
export interface Listener {
  socket: { send(text: string): void; terminate(): void };
  server: Server;
  userId: string;
  appInstanceId: string;
}

export interface StoredEvent extends ServerEvent {
  server: Server;
  /** The only users who get it; without it everybody who may read the item. */
  audience?: string[];
}

const KEPT_EVENTS = 10_000;

/** Sends the events of a space to its open sockets, and stores them for apps that reconnect. */
export class EventFeed {
  readonly listeners = new Set<Listener>();

  constructor(
    private readonly filterFor: (userId: string) => (event: StoredEvent) => boolean,
    private readonly stored: StoredEvent[] = [],
  ) {}

  publish(event: Omit<StoredEvent, 'id' | 'createDate'>): void {
    const full = { ...event, id: newId(), createDate: Date.now() };
    this.stored.push(full);
    if (this.stored.length > KEPT_EVENTS) this.stored.shift();
    for (const listener of this.listeners) this.send(listener, [full]);
  }

  /** Newest last. Those after `lastId`, also if the user may no longer see it; all if it is unknown. */
  visibleTo(userId: string, server: Server, lastId = ''): ServerEvent[] {
    return this.visibleOf(this.after(lastId), userId, server);
  }

  /** Sends what followed the named event to the sockets of one running app, as one message. */
  replay(server: Server, userId: string, appInstanceId: string, lastId: string): void {
    const missed = this.after(lastId);
    for (const listener of this.listeners) {
      if (listener.appInstanceId === appInstanceId && listener.userId === userId && listener.server === server) {
        this.send(listener, missed);
      }
    }
  }

  /** Stored events are found by the place of their item, so they move with it. */
  movePaths(move: (path: string) => string): void {
    for (const event of this.stored) if (event.ancestry) event.ancestry = move(event.ancestry);
  }

  closeSockets(): void {
    for (const { socket } of this.listeners) socket.terminate();
  }

  toJSON(): object {
    return this.stored;
  }

  private after(lastId: string): StoredEvent[] {
    return this.stored.slice(this.stored.findIndex(({ id }) => id === lastId) + 1);
  }

  private send({ socket, server, userId }: Listener, events: StoredEvent[]): void {
    const visible = this.visibleOf(events, userId, server);
    if (visible.length) socket.send(JSON.stringify(visible));
  }

  private visibleOf(events: StoredEvent[], userId: string, server: Server): ServerEvent[] {
    const mayReceive = this.filterFor(userId);
    return events
      .filter((event) => event.server === server && mayReceive(event))
      .map(({ server: _server, audience: _audience, ...event }) => event);
  }
}
