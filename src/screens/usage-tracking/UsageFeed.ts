import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { makeLogger } from '~/kernel/base/makeLogger';
import { CurrentUser, type UserRecord } from '~/server/session/CurrentUser';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { NavigationEvents } from '~/vocabulary/events/pages/NavigationEvents';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
import { SignOnEvents } from '~/vocabulary/events/SignOnEvents';
import type { AnyEvent, EventWith } from '~/vocabulary/eventTable';

/** All that analytics may know of a user: never his tokens. */
export type TrackedUser = Partial<Pick<UserRecord, 'id' | 'email' | 'position'>>;

/** `user` is whoever was logged in when the event was raised, which may be a while ago. */
type FeedListener<Payload> = (payload: Payload, user: TrackedUser) => void;

/** The events that can be raised before the code of analytics has been downloaded. */
const EARLY_EVENTS = [
  CalverinEvents.onLogin,
  CalverinEvents.onLogout,
  SignOnEvents.onUserRead,
  RouteEvents.changed,
  NavigationEvents.onChanged,
];

const logger = makeLogger('usage');

/**
 * Brings the events of the bus to analytics. This is its only part in the first download: it queues what happens until
 * the rest has arrived and calls `release`.
 */
export class UsageFeedClass {
  /** The stored user with whom the app started. */
  userAtStart: TrackedUser = {};
  private queue: (() => void)[] | undefined = [];
  private readonly listeners = new Map<AnyEvent, FeedListener<never>[]>();

  constructor(
    private readonly bus: EventBus = Broadcast,
    private readonly session: Pick<typeof CurrentUser, 'getCurrentUser'> = CurrentUser,
  ) {}

  install(): void {
    this.userAtStart = this.currentUser();
    for (const event of EARLY_EVENTS) this.follow(event);
  }

  currentUser(): TrackedUser {
    const { id, email, position } = this.session.getCurrentUser() ?? {};
    return { id, email, position };
  }

  /**
   * Unlike a listener of the bus, this one can neither stop the delivery nor throw into the code that raised the event.
   */
  on<Payload>(event: EventWith<Payload>, listener: FeedListener<Payload>): void {
    this.follow(event).push(listener);
  }

  /** Queues the call until `release`; after that, calls at once. A failure is only logged. */
  whenReleased(call: () => void): void {
    if (this.queue) return void this.queue.push(call);
    try {
      call();
    } catch (failure) {
      logger.error('recording failed', failure);
    }
  }

  release(): void {
    const { queue = [] } = this;
    this.queue = undefined;
    for (const call of queue) this.whenReleased(call);
  }

  private follow(event: AnyEvent): FeedListener<never>[] {
    const known = this.listeners.get(event);
    if (known) return known;
    const listeners: FeedListener<unknown>[] = [];
    this.listeners.set(event, listeners);
    this.bus.on(event, (payload) => {
      const user = this.currentUser();
      this.whenReleased(() => listeners.forEach((listener) => this.whenReleased(() => listener(payload, user))));
    });
    return listeners;
  }
}

export const UsageFeed = new UsageFeedClass();
