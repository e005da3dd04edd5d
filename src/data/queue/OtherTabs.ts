import { CurrentUser } from '~/server/session/CurrentUser';
import type { BrowserCommands } from './BrowserCommands';

/** The tabs of a browser that share the user's commands. One at a time may send them. */
export class OtherTabs {
  /** Lets the next tab go on. Present while it is this tab's turn. */
  private finish: (() => void) | undefined;
  private waiting: AbortController | undefined;

  constructor(
    private readonly commands: Pick<BrowserCommands, 'onChange'>,
    private readonly getUserId: () => string | null = () => CurrentUser.getUserId(),
    // Missing on pages that did not come over https.
    private readonly locks: LockManager | undefined = navigator.locks as LockManager | undefined,
  ) {}

  /** Calls back when another tab has changed the commands. */
  onChange(listener: () => void): void {
    this.commands.onChange(listener);
  }

  /** Returns whether it is this tab's turn to send. If not, calls back when it comes. */
  take(onTurn: () => void): boolean {
    if (!this.locks || this.finish) return true;
    if (this.waiting) return false;
    this.waiting = new AbortController();
    const { signal } = this.waiting;
    const hold = () => {
      if (signal.aborted) return undefined;
      this.waiting = undefined;
      return new Promise<void>((resolve) => {
        this.finish = resolve;
        onTurn();
      });
    };
    // Rejects if `pass` is called before the turn has come.
    this.locks.request(`command-queue ${this.getUserId()}`, { signal }, hold).catch(() => {});
    return false;
  }

  /** Ends the turn, or the wait for it. */
  pass(): void {
    this.waiting?.abort();
    this.finish?.();
    this.waiting = this.finish = undefined;
  }
}
