import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';

/** What `local/phone/flightMode.ts` writes: the phone's id, and ".flight" while it is in flight mode. */
const COOKIE = /(?:^|;\s*)phone=([\w-]+)(\.flight)?/;

/** Cuts simulated phones off while they are in flight mode. The app's own files do not pass through here. */
export class PhoneLines {
  private readonly lines = new Map<string, Set<Duplex>>();

  /** Returns false for a request that may not arrive. It also ends all that the phone had open. */
  accept({ headers, socket }: Pick<IncomingMessage, 'headers' | 'socket'>): boolean {
    const [, id, isInFlight] = COOKIE.exec(headers.cookie ?? '') ?? [];
    if (!id) return true;
    const open = this.lines.get(id) ?? new Set();
    // One connection carries many requests.
    if (!open.has(socket)) socket.once('close', () => open.delete(socket));
    this.lines.set(id, open.add(socket));
    if (isInFlight) open.forEach((line) => line.destroy());
    return !isInFlight;
  }
}
