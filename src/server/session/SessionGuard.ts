import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { platform } from '~/kernel/base/platform';
import { AppConfig } from '~/kernel/config/AppConfig';
import { isTextField } from '~/kernel/dom/isTextField';
import { endServerSession } from '~/kernel/ports/endServerSession';
import { endSession } from '~/kernel/ports/endSession';
import { notify } from '~/kernel/ports/notify';
import { LsStorage } from '~/kernel/storage/LsStorage';
import { debounce } from '~/kernel/values/debounce';
import { latestOnly } from '~/kernel/values/latestOnly';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { UploadPlanEvents } from '~/vocabulary/events/plans/UploadPlanEvents';
import { RequestEvents, type TokenError } from '~/vocabulary/events/RequestEvents';
import { TOKEN_RAN_OUT } from '../rest/codes/TOKEN_RAN_OUT';
import { CurrentUser } from './CurrentUser';
import { OnlineCheck } from './OnlineCheck';
import { tellOfLogout } from './tellOfLogout';
import { type RenewedToken, TokenRefresher } from './TokenRefresher';

const SESSION_ENDED = [106, 202, 215];
const BURST_MS = 200;
/** A renewal retries as long as the server is down, but a screen's request must not wait that long. */
const LONGEST_WAIT_MS = 10_000;

const ACTIVITY = ['click', 'keydown', 'contextmenu', 'wheel', 'auxclick'];
const MINUTE_MS = 60_000;
const SAVE_MS = 3000;
/** `setTimeout` fires at once for a longer delay. */
const LONGEST_TIMER_MS = 2 ** 31 - 1;

/** Renews a token that has run out; ends a session that the server no longer accepts or that has been idle too long. */
export class SessionGuardClass {
  private timer: ReturnType<typeof setTimeout> | undefined;
  private readonly waiters: (() => void)[] = [];
  private readonly logouts = latestOnly();
  /** Resolves when the field that `leaveField` has left has had the time to save its text. */
  private saved = Promise.resolve();

  constructor(
    private readonly bus: EventBus = Broadcast,
    private readonly user = CurrentUser,
    private readonly isOnline: () => boolean = OnlineCheck.isOnline,
    private readonly refresher = TokenRefresher,
    private readonly page: EventTarget = window,
    /** When the user was last active in any window of the browser. */
    private readonly activeAt = new LsStorage<number>('last-activity'),
  ) {}

  install(): void {
    const react = debounce(
      (error: TokenError, token: string | null) => void this.handleRefusal(error, token),
      BURST_MS,
    );
    this.bus.on(RequestEvents.tokenError, (error, token) => {
      if (this.isCurrentToken(token)) react(error, token);
    });

    const restart = () => this.restartTimer();
    this.bus.on([CalverinEvents.onLogin, CalverinEvents.onLogout], restart);
    // Drawings that are still on their way would be lost with the session, and their user may be away until they have
    // arrived.
    this.bus.on(UploadPlanEvents.onProgress, restart);
    this.bus.on(CalverinEvents.onLogout, () => this.logouts.drop());
    // In the capture phase, because screens may stop an event from bubbling to the window.
    for (const event of ACTIVITY) this.page.addEventListener(event, restart, { capture: true, passive: true });
  }

  /** Resolves when the refused token has been renewed or the session ended, at the latest after `LONGEST_WAIT_MS`. */
  async awaitTokenRenewal(token: string): Promise<void> {
    if (!this.isCurrentToken(token)) return;
    await new Promise<void>((resolve) => {
      this.waiters.push(resolve);
      setTimeout(resolve, LONGEST_WAIT_MS);
    });
  }

  /**
   * A late refusal of an earlier token is ignored, and so is that of a request from before the login, which had none.
   */
  private isCurrentToken(token: string | null): boolean {
    return (token ?? '') === this.user.getToken();
  }

  private async handleRefusal(error: TokenError, token: string | null): Promise<void> {
    if (this.isCurrentToken(token)) await this.onTokenError(error);
    for (const release of this.waiters.splice(0)) release();
  }

  private async onTokenError({ code = 0 }: TokenError): Promise<void> {
    if (code === TOKEN_RAN_OUT) await this.renewToken();
    else if (SESSION_ENDED.includes(code)) await this.endLostSession();
  }

  private async renewToken(): Promise<void> {
    const token = this.user.getToken();
    const renewed = await new Promise<RenewedToken | void>((resolve) =>
      this.refresher.update(resolve, () => resolve()),
    );
    if (token !== this.user.getToken()) return;
    if (!renewed) return this.endLostSession();
    this.user.updateUserFields({ accessToken: renewed.response });
    this.bus.trig(RequestEvents.tokenRenewed);
  }

  private endSession(): void {
    if (this.user.isLoggedIn()) notify('error', 'login.logoutDueToWrongSession');
    endSession();
  }

  /** The server has ended the session. A browser keeps unsaved texts in its page, but a phone removes all data. */
  private async endLostSession(): Promise<void> {
    const isSameSession = this.logouts.next();
    const isTyping = this.user.isLoggedIn() && isTextField(document.activeElement);
    if (platform.isNative && isTyping) this.leaveField();
    // Further refusals come meanwhile.
    await this.saved;
    if (isSameSession()) this.endSession();
  }

  /**
   * A field saves its text when it loses the focus. On a slow phone a logout would overtake that, and remove the text.
   */
  private leaveField(): void {
    const focused = document.activeElement;
    if (!(focused instanceof HTMLElement) || focused === document.body) return;
    focused.blur();
    this.saved = new Promise((resolve) => setTimeout(resolve, SAVE_MS));
  }

  private restartTimer(): void {
    clearTimeout(this.timer);
    const limitMs = (AppConfig.maxInactiveSessionTime ?? 0) * MINUTE_MS;
    if (!limitMs || !this.isOnline() || !this.user.isLoggedIn()) return;
    this.activeAt.save(Date.now());
    this.awaitIdleness(limitMs, limitMs);
  }

  private awaitIdleness(limitMs: number, restMs: number): void {
    const look = () => {
      const idleMs = Date.now() - (this.activeAt.read() ?? 0);
      if (idleMs < limitMs) this.awaitIdleness(limitMs, limitMs - idleMs);
      else void this.leave();
    };
    this.timer = setTimeout(look, Math.min(restMs, LONGEST_TIMER_MS));
  }

  private async leave(): Promise<void> {
    const isSameSession = this.logouts.next();
    this.leaveField();
    await this.saved;
    if (!isSameSession()) return;
    await tellOfLogout(endServerSession);
    // Over a slow network the next user may have logged in meanwhile.
    if (isSameSession()) this.endSession();
  }
}

export const SessionGuard = new SessionGuardClass();
