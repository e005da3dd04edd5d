import { StreamEvents } from '~/vocabulary/events/StreamEvents';
import { type ReadySignal, StreamWatcherEvents } from '~/vocabulary/events/StreamWatcherEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { Stream, type StreamClass } from './Stream';
import type { StreamQueueItem } from './StreamQueueItem';
import { type StreamWorld, streamWorld } from './streamWorld';

const IGNORE_FAIL_COMMANDS = 'ignore-fail-cmds';

/** Tells when the newer queue may send: changes of the older code go first. */
export class StreamWatcherClass {
  readonly IGNORE_FAIL_COMMANDS = IGNORE_FAIL_COMMANDS;
  private awaitedId: string | undefined;

  constructor(
    private readonly stream: Pick<StreamClass, 'getQueue'> = Stream,
    private readonly world: Pick<StreamWorld, 'bus' | 'isOnline'> = streamWorld,
  ) {}

  install(): void {
    const { bus } = this.world;
    bus.on(StreamEvents.onCmdPublishDone, (item) => this.onResult(false, item));
    bus.on(StreamEvents.onCmdPublishFail, (item) => this.onResult(true, item));
    bus.on(OnlineCheckEvents.online, () => {
      if (!this.stream.getQueue().length) this.signal(false);
    });
  }

  /** Calls back immediately if ready, and again at every `onReadyToSend` event. */
  onReadyToSend = (callback: (signal?: ReadySignal) => void): void => {
    if (this.isReady()) callback();
    this.world.bus.on(StreamWatcherEvents.onReadyToSend, (signal) => {
      callback(signal);
    });
  };

  /** Calls back once: immediately if ready, else when the command that is now last in the queue has a result. */
  onceReadyToSend(callback: () => void, ...options: (typeof IGNORE_FAIL_COMMANDS)[]): void {
    if (this.isReady()) return callback();
    this.awaitedId = this.stream.getQueue().at(-1)?.id;
    const isFailIgnored = options.includes(IGNORE_FAIL_COMMANDS);
    const wait = () => {
      this.world.bus.one(StreamWatcherEvents.onReadyToSend, ({ isCmdFail }) => {
        if (isCmdFail && isFailIgnored) wait();
        else callback();
      });
    };
    wait();
  }

  private isReady(): boolean {
    return this.world.isOnline() && !this.stream.getQueue().length;
  }

  private onResult(isCmdFail: boolean, item?: StreamQueueItem): void {
    if (this.awaitedId && item?.id !== this.awaitedId) return;
    this.awaitedId = undefined;
    this.signal(isCmdFail);
  }

  private signal(isCmdFail: boolean): void {
    this.world.bus.trig(StreamWatcherEvents.onReadyToSend, { isCmdFail });
  }
}

export const StreamWatcher = new StreamWatcherClass();
