import { makeLogger } from '~/kernel/base/makeLogger';
import type { SocketEvent } from '~/vocabulary/events/WebsocketEvents';

interface SocketHandlers {
  open(event: SocketEvent): void;
  error(event: SocketEvent): void;
  close(event: SocketEvent): void;
  message(event: MessageEvent<string> & SocketEvent): void;
}

type EventName = keyof SocketHandlers;

/** Socket events are delayed, so that the page can finish its current work first. */
const EVENT_DELAY_MS = 50;
const SEND_DELAY_MS = 10;
const EVENTS: readonly EventName[] = ['open', 'error', 'close', 'message'];

const logger = makeLogger('ws-wrapper');

/** A socket that can be opened anew, each time at another address. */
export class SocketWrapper {
  private socket: WebSocket | undefined;
  private isDestroyed = false;

  constructor(
    private readonly handlers: SocketHandlers,
    private readonly Socket: typeof WebSocket | undefined,
  ) {}

  open(address: string): void {
    if (!this.Socket) return logger.error('socks is not defined');
    this.close();
    let socket: WebSocket;
    try {
      socket = new this.Socket(address);
    } catch (error) {
      // The configured address may be invalid.
      return logger.error('the socket has no valid address', (error as Error).name);
    }
    this.socket = socket;
    for (const name of EVENTS) {
      socket[`on${name}`] = (event: Event) => void setTimeout(() => this.handle(socket, name, event), EVENT_DELAY_MS);
    }
  }

  /** An object is sent as JSON. */
  send(message: string | object): void {
    setTimeout(() => {
      if (!this.socket) return logger.error("can't send message, because socked closed");
      this.socket.send(typeof message === 'string' ? message : JSON.stringify(message));
    }, SEND_DELAY_MS);
  }

  /** For a socket that may be dead without knowing: does what follows when the server closes it. */
  giveUp(): void {
    const { socket } = this;
    this.close();
    if (socket) this.handlers.close({ target: socket });
  }

  /** No close event follows. */
  close(): void {
    const { socket } = this;
    if (!socket) return;
    this.socket = undefined;
    for (const name of EVENTS) socket[`on${name}`] = null;
    socket.close();
  }

  destroy(): void {
    this.isDestroyed = true;
    this.close();
  }

  /** Of a replaced socket only the messages are passed on, not its other events. */
  private handle(socket: WebSocket, name: EventName, event: Event): void {
    if (this.isDestroyed || (name !== 'message' && socket !== this.socket)) return;
    if (name === 'close') this.close();
    this.handlers[name](event as MessageEvent<string> & SocketEvent);
  }
}
