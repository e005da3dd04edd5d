import type { IncomingMessage, Server } from 'node:http';
import type { Duplex } from 'node:stream';
import { WebSocketServer } from 'ws';
import type { Listener } from '../state/EventFeed.ts';
import { lag, lagging } from './lag.ts';
import { Refusal } from './Refusal.ts';
import type { Spaces } from '../state/Spaces.ts';

const SERVERS = { events: 'main', platform: 'platform' } as const;

/** Opens the event sockets "/s/<space>/ws/events" and "/s/<space>/ws/platform". */
export function acceptSockets(server: Server, spaces: Spaces): void {
  const sockets = new WebSocketServer({ noServer: true });

  function accept(request: IncomingMessage, stream: Duplex, head: Buffer): void {
    const { pathname, searchParams } = new URL(request.url!, 'http://localhost');
    const [, name, feedName] = /^\/s\/([^/]+)\/ws\/(events|platform)$/.exec(pathname) ?? [];
    const { feed, sessions } = spaces.get(name ?? '');
    const userId = sessions.check(searchParams.get('accessToken') ?? '');
    sockets.handleUpgrade(request, stream, head, (socket) => {
      const listener: Listener = {
        socket: { send: lagging((text: string) => socket.send(text)), terminate: () => socket.terminate() },
        server: SERVERS[feedName as keyof typeof SERVERS],
        userId,
        appInstanceId: searchParams.get('appInstanceId') ?? '',
      };
      feed.listeners.add(listener);
      socket.on('close', () => feed.listeners.delete(listener));
      socket.on('error', () => socket.terminate());
    });
  }

  server.on('upgrade', async (request, stream, head) => {
    // Node removes its own "error" listener before this event, and an "error" without a listener ends the process.
    stream.on('error', () => stream.destroy());
    // In development, Vite has a listener of its own for live reload.
    const isForVite = request.headers['sec-websocket-protocol']?.startsWith('vite');
    if (isForVite && server.listenerCount('upgrade') > 1) return;
    if (!spaces.phoneLines.accept(request)) return;
    await lag();
    try {
      accept(request, stream, head);
    } catch (error) {
      const status = error instanceof Refusal && error.status === 401 ? '401 Unauthorized' : '404 Not Found';
      stream.end(`HTTP/1.1 ${status}\r\nConnection: close\r\n\r\n`, () => stream.destroy());
    }
  });
}
