import { CurrentUser } from '~/server/session/CurrentUser';
import type { BrowserCommands } from './BrowserCommands';

/** A single request that takes longer has most likely been put to sleep with its tab. */
const PATIENCE_MS = 300_000;

/** The tabs of a browser that share the user's commands. One at a time may send them. */
export class OtherTabs {
  /** Lets the next tab go on. Present while it is this tab's turn. */
  private finish: (() => void) | undefined;
  private waiting: AbortController | undefined;
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly commands: Pick<BrowserCommands, 'onChange'>,
    private readonly getUserId: () => string | null = () => CurrentUser.getUserId(),
    // Missing on pages that did not come over https.
    private readonly locks: LockManager | undefined = navigator.locks as LockManager | undefined,
    private readonly patienceMs = PATIENCE_MS,
  ) {}

  /** Calls back when another tab has changed the commands. */
  onChange(listener: () => void): void {
    this.commands.onChange(listener);
  }

  /** Returns whether it is this tab's turn to send. If not, calls back when it comes. */
  take(onTurn: () => void): boolean {
    if (!this.locks || this.finish) return true;
    clearTimeout(this.timer);
    // A browser may put a tab to sleep in the middle of its turn. A tab that is awake changes the stored commands while
    // it sends, which calls `take` again and restarts this timer.
    this.timer = setTimeout(() => {
      this.pass();
      this.ask(onTurn, true);
    }, this.patienceMs);
    if (!this.waiting) this.ask(onTurn);
    return false;
  }

  /** Ends the turn, or the wait for it. */
  pass(): void {
    clearTimeout(this.timer);
    this.waiting?.abort();
    this.finish?.();
    this.waiting = this.finish = undefined;
  }

  private ask(onTurn: () => void, steal = false): void {
    const { signal } = (this.waiting = new AbortController());
    let finish: (() => void) | undefined;
    const hold = () => {
      if (signal.aborted) return undefined;
      clearTimeout(this.timer);
      this.waiting = undefined;
      return new Promise<void>((resolve) => {
        this.finish = finish = resolve;
        onTurn();
      });
    };
    // Rejects if `pass` is called before the turn has come, or if another tab has lost its patience.
    this.locks!.request(`command-queue ${this.getUserId()}`, steal ? { steal } : { signal }, hold).catch(() => {
      if (finish && this.finish === finish) this.finish = undefined;
    });
  }
}
