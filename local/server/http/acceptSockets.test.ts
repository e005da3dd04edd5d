import { once } from 'node:events';
import { createConnection, type Socket } from 'node:net';
import { expect, onTestFinished, test, vi } from 'vitest';
import { connect } from './connect.ts';
import { serveForTests } from '../serveForTests.ts';

const server = await serveForTests();
const admin = await connect(`${server.url}/s/sockets`, 'admin');
const EVENTS = `/s/sockets/ws/events?accessToken=${admin.token}`;
const UNMASKED_FRAME = Buffer.from([0x81, 0x01, 0x41]);

function upgrade(path: string, moreHeaders = ''): Socket {
  const socket = createConnection({ port: server.port, host: 'localhost', allowHalfOpen: true }).on('error', () => {});
  onTestFinished(() => void socket.destroy());
  socket.write(
    `GET ${path} HTTP/1.1\r\nHost: localhost\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n${moreHeaders}` +
      `Sec-WebSocket-Version: 13\r\nSec-WebSocket-Key: ${btoa('0123456789abcdef')}\r\n\r\n`,
  );
  return socket;
}

/** What would have ended the process. */
function watchCrashes() {
  const crash = vi.fn();
  process.on('uncaughtException', crash).on('unhandledRejection', crash);
  onTestFinished(() => void process.off('uncaughtException', crash).off('unhandledRejection', crash));
  return crash;
}

const reset = (socket: Socket) => socket.resetAndDestroy();

test.each<[string, string, number, (socket: Socket) => unknown]>([
  ['a path that is no URL', '//', 404, (socket) => socket.end()],
  ['a reset after an unknown path', '/nowhere', 404, reset],
  ['a reset after a wrong token', '/s/sockets/ws/events', 401, reset],
  ['a reset of an open socket', EVENTS, 101, reset],
  ['an unmasked frame', EVENTS, 101, (socket) => socket.write(UNMASKED_FRAME) && once(socket, 'end')],
])('the server survives %s', async (_, path, status, misbehave) => {
  const crash = watchCrashes();
  const socket = upgrade(path);
  expect(String(await once(socket, 'data'))).toContain(`HTTP/1.1 ${status}`);
  await misbehave(socket);
  socket.destroy();
  await expect.poll(async () => (await admin.send('GET', '/faults')).body).toMatchObject({ sockets: 0 });
  expect(crash).not.toHaveBeenCalled();
});

test('a request for live reload is refused when there is none', async () => {
  const socket = upgrade('/', 'Sec-WebSocket-Protocol: vite-hmr\r\n');
  expect(String(await once(socket, 'data'))).toContain('HTTP/1.1 404');
});
