import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { makeLogger } from '~/kernel/base/makeLogger';
import { makeTimeLogger } from '~/kernel/base/makeTimeLogger';
import { trackTime } from '~/kernel/ports/trackTime';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { OpenSession } from '~/server/session/OpenSession';
import { BackgroundDownloaderEvents } from '~/vocabulary/events/BackgroundDownloaderEvents';
import type { EntityLoader } from './EntityLoader';

const PASS_PAUSE_MS = 5000;
const MAX_PASSES = 5;
/** After the passes in a row have failed, as when the server is down for a while. */
const LONG_PAUSE_MS = 300_000;

const logger = makeLogger('Background downloader');

interface Callbacks {
  /** Awaited before each download. */
  prepare: () => Promise<unknown>;
  onStart: () => void;
  /** The passes have ended: everything is there, or some type keeps failing. */
  onEnd: (isComplete: boolean) => void;
}

export const isReadyToLoad = (): boolean => OpenSession.isOpen() && OnlineCheck.isOnline();

/** Downloads all types, one after another, and tries the failed ones again. */
export class BackgroundDownloader {
  private isRunning = false;
  private hasStarted = false;
  /** Counts the resets: a pass that began before one ends without a word. */
  private resets = 0;
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly loaders: readonly EntityLoader[],
    private readonly name: string,
    private readonly callbacks: Callbacks,
    private readonly isReady: () => boolean = isReadyToLoad,
    private readonly bus: EventBus = Broadcast,
  ) {}

  startLoading(): void {
    if (!this.isReady()) return;
    // A lost connection has taken the progress off the screen, but not ended the pass.
    if (this.isRunning) return this.hasStarted ? this.callbacks.onStart() : undefined;
    clearTimeout(this.timer);
    this.isRunning = true;
    void this.run();
  }

  isAllUploaded(): boolean {
    return this.loaders.every((loader) => loader.isDone());
  }

  /** Lets the next start begin anew, whatever is running. */
  resetStatus(): void {
    this.resets++;
    this.isRunning = false;
    clearTimeout(this.timer);
  }

  private async run(): Promise<void> {
    const { resets } = this;
    const isCurrent = () => resets === this.resets;
    const time = makeTimeLogger(`Background downloader ${this.name}`);
    this.hasStarted = false;
    await this.callbacks.prepare();
    for (let pass = 0; pass < MAX_PASSES && this.isReady(); pass++) {
      if (pass) await new Promise((resolve) => setTimeout(resolve, PASS_PAUSE_MS));
      for (const loader of this.loaders) {
        if (!isCurrent()) return;
        if (!this.isReady()) break;
        if (loader.isDone()) continue;
        if (!this.hasStarted) this.callbacks.onStart();
        this.hasStarted = true;
        await this.load(loader);
      }
      if (!isCurrent()) return;
      if (this.isAllUploaded()) break;
    }
    this.isRunning = false;
    if (this.hasStarted) {
      time.stopTimer();
      const record = { name: `background-downloader ${this.name}`, time: time.getNumberTotal() };
      trackTime({ ...record, details: `sync ${time.getShortDetails()}` });
    }
    const isComplete = this.isAllUploaded();
    if (!isComplete) this.timer = setTimeout(() => this.startLoading(), LONG_PAUSE_MS);
    this.callbacks.onEnd(isComplete);
  }

  private async load(loader: EntityLoader): Promise<void> {
    const { type } = loader;
    const { onLoadStart, onLoadDone, onLoadFail } = BackgroundDownloaderEvents;
    this.bus.trig(onLoadStart, type);
    try {
      await loader.loading();
      this.bus.trig(onLoadDone, type);
    } catch (failure) {
      logger.warn(`Failed context loading: ${type}`, failure);
      this.bus.trig(onLoadFail, type);
    }
  }
}
