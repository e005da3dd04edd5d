import type { Server } from 'node:http';
import { WebSocketServer } from 'ws';
import type { Listener } from './EventFeed.ts';
import type { Spaces } from './Spaces.ts';

const SERVERS = { events: 'main', platform: 'platform' } as const;

/** Opens the event sockets "/s/<space>/ws/events" and "/s/<space>/ws/platform"; other addresses are not ours. */
export function acceptSockets(server: Server, spaces: Spaces): void {
  const sockets = new WebSocketServer({ noServer: true });
  server.on('upgrade', (request, stream, head) => {
    const { pathname, searchParams } = new URL(request.url!, 'http://localhost');
    const [, name, feedName] = /^\/s\/([^/]+)\/ws\/(events|platform)$/.exec(pathname) ?? [];
    if (!name) return;
    try {
      const { feed, sessions } = spaces.get(name);
      const userId = sessions.check(searchParams.get('accessToken') ?? '');
      sockets.handleUpgrade(request, stream, head, (socket) => {
        const appInstanceId = searchParams.get('appInstanceId') ?? '';
        const listener: Listener = { socket, server: SERVERS[feedName as keyof typeof SERVERS], userId, appInstanceId };
        feed.listeners.add(listener);
        socket.on('close', () => feed.listeners.delete(listener));
      });
    } catch {
      stream.end('HTTP/1.1 401 Unauthorized\r\nConnection: close\r\n\r\n');
    }
  });
}
