import type { Plugin } from 'vite';

/**
 * The page of a unit test talks to Vitest through a socket. If the socket breaks before it is open, Vitest's client
 * opens another one, but the page goes on waiting for the first: its tests never begin, and the run never ends. This
 * lets the page wait for whichever opens.
 */
export const keepConnecting = (): Plugin => ({
  name: 'keep-connecting',
  transform: {
    filter: { id: /@vitest\/browser\/dist\/client\.js/ },
    handler: (code) => ({ code: code + WAIT_FOR_ANY_SOCKET, map: null }),
  },
});

const WAIT_FOR_ANY_SOCKET = `
const awaitSocket = client.waitForConnection;
client.waitForConnection = async () => {
  while (client.ws.readyState !== WebSocket.OPEN) {
    // After a minute, a broken socket would count as a failed test.
    awaitSocket().catch(() => undefined);
    await new Promise((resolve) => setTimeout(resolve, 20));
  }
};
client.waitForConnection();
`;
