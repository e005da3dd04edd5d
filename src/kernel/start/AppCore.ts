import { AppStartEvents } from '~/vocabulary/events/AppStartEvents';
import { Broadcast } from '../base/Broadcast';
import type { EventBus } from '../base/EventBus';
import { makeLogger } from '../base/makeLogger';
import { platform } from '../base/platform';
import { markStart } from './markStart';

export interface ReleaseWait {
  (): void;
  _name?: string;
}

/** The pause between `onStartBegin` and `onStartEnd`, in which hooks can finish what they began. */
const STEP_MS = 10;
/** A start that takes longer is probably stuck on a `wait` that was never released. */
const STUCK_AFTER_MS = 15_000;

const logger = makeLogger('app');

/** Module scripts run after parsing but before `DOMContentLoaded`, so `readyState` alone is not enough. */
function isDocumentPending(): boolean {
  const [page] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
  return document.readyState === 'loading' || page?.domContentLoadedEventStart === 0;
}

/**
 * Delays the start of the app until the document is ready and every `wait` has been released. Then raises
 * `onStartBegin` and `onStartEnd`.
 */
export class AppCore {
  started = false;
  startEnd = false;
  domReady = false;
  /** The participant being installed. Used to name its hooks in the start's performance marks. */
  participant = '';
  private waits: (ReleaseWait | false)[] = [];

  constructor(
    private readonly bus: EventBus = Broadcast,
    /** The shell page can keep the app from starting. */
    private readonly isPrevented = Boolean(globalThis.preventKv),
  ) {}

  /** Starts waiting for the document. Call once, after the participants have called `wait`. */
  install(): void {
    if (isDocumentPending()) document.addEventListener('DOMContentLoaded', () => this.onDocumentReady());
    else setTimeout(() => this.onDocumentReady(), 0);
    setTimeout(() => this.reportStuckStart(), STUCK_AFTER_MS);
  }

  /** Delays the start until the returned function is called. `name` is for diagnostics. */
  wait(name?: string): ReleaseWait {
    const release: ReleaseWait = this.started ? () => {} : this.makeRelease(this.waits.length);
    if (this.started) logger.info('app', 'app.wait called after started app, is it ok?');
    else markStart(`wait ${name}`);
    release._name = name;
    this.waits.push(release);
    return release;
  }

  getWaitCallbacksNames(): string {
    return this.waits
      .filter((wait) => wait !== false)
      .map((wait) => wait._name)
      .join(',');
  }

  onDocumentReady(): void {
    markStart('document ready');
    this.domReady = true;
    this.bus.trig(AppStartEvents.onDomReady);
    this.tryStart();
  }

  private makeRelease(index: number): ReleaseWait {
    return () => {
      if (!this.started && this.waits[index]) {
        markStart(`release ${this.waits[index]._name}`);
        this.waits[index] = false;
      }
      this.tryStart();
    };
  }

  private tryStart(): void {
    if (this.isPrevented || this.started || !this.domReady || this.waits.some(Boolean)) return;
    if (!platform.isNative && !platform.isMobile) document.body.classList.add('kv-desktop');
    markStart('begin');
    this.waits = [];
    this.started = true;
    this.bus.trig(AppStartEvents.onStartBegin);
    setTimeout(() => {
      markStart('end');
      this.startEnd = true;
      this.bus.trig(AppStartEvents.onStartEnd);
    }, STEP_MS);
  }

  private reportStuckStart(): void {
    if (!this.started && !this.isPrevented) logger.error(`the start still waits for: ${this.getWaitCallbacksNames()}`);
  }
}
