import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { AppConfig } from '~/kernel/config/AppConfig';
import { DeviceEvents } from '~/vocabulary/events/DeviceEvents';
import { OnlineCheckEvents, type OnlineState } from '~/vocabulary/events/OnlineCheckEvents';
import { RequestEvents } from '~/vocabulary/events/RequestEvents';

const ONLINE = 'online';
const OFFLINE = 'offline';

/** Going offline closes sockets and stops queues, so one lost request must not do it. */
const FAILURES_TO_GO_OFFLINE = 2;
const RECHECK_MS = 1000;
const OFFLINE_CHECK_MS = 5000;
const PING_TIMEOUT_MS = 10_000;
/** For the check after a failed one. While a photo is being sent over a weak signal, other answers take that long. */
const SLOW_PING_TIMEOUT_MS = 30_000;

/** Any response proves that the server is reachable. With "no-cors", even one that the page may not read counts. */
async function pingServer(timeoutMs: number): Promise<boolean> {
  const { nServiceUrl, serviceUrl } = AppConfig.server;
  try {
    await fetch(`${nServiceUrl || serviceUrl}/ping/user`, {
      mode: 'no-cors',
      credentials: 'omit',
      cache: 'no-store',
      signal: AbortSignal.timeout(timeoutMs),
    });
    return true;
  } catch {
    return false;
  }
}

/** Tracks whether the server can be reached. It starts offline, so that the first successful check raises `online`. */
export class OnlineCheckClass {
  readonly CONST_ONLINE = ONLINE;
  private state: OnlineState = OFFLINE;
  private failures = 0;
  private isChecking = false;
  /** The connection has changed during the check, whose answer may be older than that. */
  private isOutdated = false;
  private isPaused = false;
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly bus: EventBus = Broadcast,
    private readonly ping: (timeoutMs: number) => Promise<boolean> = pingServer,
  ) {}

  install(): void {
    const check = () => void this.check();
    // The browser's own events are unreliable, so they only trigger a check.
    const onChange = () => {
      this.isOutdated = true;
      check();
    };
    window.addEventListener('online', onChange);
    window.addEventListener('offline', onChange);
    // After a failed check the next is already scheduled. An immediate one would take a short gap for being offline.
    this.bus.on(RequestEvents.noAnswer, () => {
      if (!this.failures) check();
    });
    this.bus.on(DeviceEvents.pause, () => void (this.isPaused = true));
    this.bus.on(DeviceEvents.resume, () => {
      this.isPaused = false;
      onChange();
    });
    check();
  }

  /** An arrow function, because callers pass it around without its object. */
  isOnline = (): boolean => this.state === ONLINE;

  /** Unlike `isOnline`, this is false from the first failed check on. */
  isAnswering(): boolean {
    return this.isOnline() && !this.failures;
  }

  /** The last check got no answer. False before the first check has ended. */
  isSilent = (): boolean => this.failures > 0;

  async check(): Promise<void> {
    if (this.isChecking) return;
    this.isChecking = true;
    clearTimeout(this.timer);
    let isReached: boolean;
    do {
      this.isOutdated = false;
      isReached = await this.ping(this.isOnline() && this.failures ? SLOW_PING_TIMEOUT_MS : PING_TIMEOUT_MS);
    } while (this.isOutdated);
    this.isChecking = false;

    this.failures = isReached ? 0 : this.failures + 1;
    const former = this.state;
    if (isReached) this.state = ONLINE;
    else if (this.failures >= FAILURES_TO_GO_OFFLINE) this.state = OFFLINE;
    if (!isReached) {
      this.timer = setTimeout(() => void this.check(), this.isOnline() ? RECHECK_MS : OFFLINE_CHECK_MS);
    }
    if (this.state !== former) this.announce();
    this.bus.trig(OnlineCheckEvents.checked);
  }

  private announce(): void {
    this.bus.trig(OnlineCheckEvents.changed, this.state);
    if (this.isOnline()) this.bus.trig(OnlineCheckEvents.online);
    else this.bus.trig(OnlineCheckEvents.offline, this.isPaused);
  }
}

export const OnlineCheck = new OnlineCheckClass();
