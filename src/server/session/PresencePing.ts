import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { latestOnly } from '~/kernel/values/latestOnly';
import { logFailure } from '~/server/rest/failures/logFailure';
import { RestService } from '~/server/rest/RestService';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import { CurrentUser } from './CurrentUser';
import { OnlineCheck } from './OnlineCheck';

const PING_MS = 60_000;

const sendPing = () => new RestService().get('/ping/user').asPromise();

/** Tells the server every minute that the logged-in user is there. */
export class PresencePingClass {
  private timer: ReturnType<typeof setTimeout> | undefined;
  private readonly pings = latestOnly();
  private onAnswer: (answer: unknown) => void = () => {};

  constructor(
    private readonly bus: EventBus = Broadcast,
    private readonly send: () => Promise<unknown> = sendPing,
    private readonly isOnline: () => boolean = OnlineCheck.isOnline,
    private readonly user: Pick<typeof CurrentUser, 'isLoggedIn'> = CurrentUser,
  ) {}

  install(onAnswer = this.onAnswer): void {
    this.onAnswer = onAnswer;
    this.bus.on(CalverinEvents.onLogin, () => this.restart());
    this.bus.on(CalverinEvents.onLogout, () => this.stop());
    // After a long sleep the token may have run out, and no socket opens with it. The ping has it renewed. Where a
    // proxy refuses all sockets, one ping is enough.
    let hasOpened = false;
    this.bus.on(WebsocketEvents.onSocketOpen, () => void (hasOpened = true));
    this.bus.on(WebsocketEvents.onSocketError, () => {
      if (hasOpened) this.restart();
      hasOpened = false;
    });
  }

  private restart(): void {
    this.stop();
    this.timer = setTimeout(() => this.restart(), PING_MS);
    if (!this.isOnline() || !this.user.isLoggedIn()) return;
    const isNewest = this.pings.next();
    this.send()
      .then((answer) => isNewest() && this.onAnswer(answer))
      .catch((failure: unknown) => logFailure('the presence ping failed', failure));
  }

  private stop(): void {
    clearTimeout(this.timer);
    this.pings.drop();
  }
}

export const PresencePing = new PresencePingClass();
