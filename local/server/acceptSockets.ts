import type { Server } from 'node:http';
import { WebSocketServer } from 'ws';
import type { Listener } from './EventFeed.ts';
import { lag, lagging } from './lag.ts';
import { Refusal } from './Refusal.ts';
import type { Spaces } from './Spaces.ts';

const SERVERS = { events: 'main', platform: 'platform' } as const;

/** Opens the event sockets "/s/<space>/ws/events" and "/s/<space>/ws/platform". */
export function acceptSockets(server: Server, spaces: Spaces): void {
  const sockets = new WebSocketServer({ noServer: true });
  server.on('upgrade', async (request, stream, head) => {
    // Live reload listens on the same port.
    if (request.headers['sec-websocket-protocol']?.startsWith('vite')) return;
    const { pathname, searchParams } = new URL(request.url!, 'http://localhost');
    const [, name, feedName] = /^\/s\/([^/]+)\/ws\/(events|platform)$/.exec(pathname) ?? [];
    await lag();
    try {
      const { feed, sessions } = spaces.get(name ?? '');
      const userId = sessions.check(searchParams.get('accessToken') ?? '');
      sockets.handleUpgrade(request, stream, head, (socket) => {
        const appInstanceId = searchParams.get('appInstanceId') ?? '';
        const listener: Listener = {
          socket: { send: lagging((text: string) => socket.send(text)), terminate: () => socket.terminate() },
          server: SERVERS[feedName as keyof typeof SERVERS],
          userId,
          appInstanceId,
        };
        feed.listeners.add(listener);
        socket.on('close', () => feed.listeners.delete(listener));
      });
    } catch (error) {
      const status = error instanceof Refusal && error.status === 401 ? '401 Unauthorized' : '404 Not Found';
      stream.end(`HTTP/1.1 ${status}\r\nConnection: close\r\n\r\n`);
    }
  });
}
