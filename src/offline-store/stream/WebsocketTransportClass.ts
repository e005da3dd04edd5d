import { makeLogger } from '~/kernel/base/makeLogger';
import { DeviceOs } from '~/kernel/base/DeviceOs';
import { AppInstanceId } from '~/server/rest/AppInstanceId';
import { DeviceEvents } from '~/vocabulary/events/DeviceEvents';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import { SocketWrapper } from './SocketWrapper';
import type { StreamSubscription } from './StreamSubscription';
import { TransportClass } from './TransportClass';

const RECONNECT_MS = 5000;
/** Networks drop a connection without traffic, and tell neither end. */
const LONGEST_SLEEP_MS = 60_000;

const logger = makeLogger('transport.ws');

/** Holds a socket for each subscription, and announces whatever happens on it on the app's bus. */
export class WebsocketTransportClass extends TransportClass {
  private pausedAt = Infinity;
  private readonly onPause = () => void (this.pausedAt = Date.now());
  /**
   * A socket that was dropped while the phone slept would look open for minutes, in which nothing comes from
   * colleagues.
   */
  private readonly onResume = () => {
    if (Date.now() - this.pausedAt <= LONGEST_SLEEP_MS) return;
    for (const subscription of this.subscriptions) {
      subscription.transport?.giveUp();
      this.reconnect(subscription, 0);
    }
  };

  constructor(...options: ConstructorParameters<typeof TransportClass>) {
    super(...options);
    this.world.bus.on(DeviceEvents.pause, this.onPause).on(DeviceEvents.resume, this.onResume);
  }

  override subscribe(id: string, type: string): StreamSubscription | undefined {
    const subscription = super.subscribe(id, type);
    if (!subscription || subscription.transport) return subscription;
    subscription.transport = this.makeSocket(subscription);
    this.connect(subscription);
    return subscription;
  }

  override unsubscribe(id: string, type: string): StreamSubscription | undefined {
    const removed = super.unsubscribe(id, type);
    if (removed) release(removed);
    return removed;
  }

  override unsubscribeAll(): void {
    this.subscriptions.forEach(release);
    super.unsubscribeAll();
  }

  override onStartWorking(): void {
    super.onStartWorking();
    for (const subscription of this.subscriptions) this.connect(subscription);
    logger.log(`onStartWorking -> reopen ${this.subscriptions.length}`);
  }

  override onStopWorking(): void {
    super.onStopWorking();
    for (const subscription of this.subscriptions) {
      clearTimeout(subscription.timerId);
      subscription.ready = false;
      subscription.transport?.close();
    }
    logger.log(`onStopWorking -> closed ${this.subscriptions.length}`);
  }

  override destroy(): void {
    this.subscriptions.forEach(release);
    this.world.bus.off(DeviceEvents.pause, this.onPause).off(DeviceEvents.resume, this.onResume);
    super.destroy();
  }

  private makeSocket(subscription: StreamSubscription): SocketWrapper {
    const { bus } = this.world;
    return new SocketWrapper(
      {
        open: (event) => bus.trig(WebsocketEvents.onSocketOpen, event, subscription),
        error: (event) => {
          logger.error('Retry socket connection after error occurred');
          this.reconnect(subscription);
          bus.trig(WebsocketEvents.onSocketError, event, subscription);
        },
        close: (event) => {
          logger.log('the server closed the socket connection');
          this.reconnect(subscription);
          bus.trig(WebsocketEvents.onSocketClose, event, subscription);
        },
        message: (event) => bus.trig(WebsocketEvents.onMessage, event, subscription),
      },
      this.world.Socket,
    );
  }

  private connect(subscription: StreamSubscription): void {
    const { transport, id, type } = subscription;
    if (!transport || !this.world.isOnline() || !this.canReceiveData()) return;
    clearTimeout(subscription.timerId);
    subscription.ready = false;
    const token = this.world.user.getToken();
    if (!id || !type || !token) return logger.error('no userId or token');
    // The server expects the values as they are.
    const query = `uniqId=${id}&accessToken=${token}&type=${type}&appInstanceId=${AppInstanceId}&device=${DeviceOs.os()}`;
    transport.open(`${this.options.url}?${query}`);
  }

  private reconnect(subscription: StreamSubscription, delayMs = RECONNECT_MS): void {
    clearTimeout(subscription.timerId);
    subscription.timerId = setTimeout(() => this.connect(subscription), delayMs);
  }
}

function release({ timerId, transport }: StreamSubscription): void {
  clearTimeout(timerId);
  transport?.destroy();
}
