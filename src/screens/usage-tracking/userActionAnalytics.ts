import { makeLogger } from '~/kernel/base/makeLogger';
import { AppConfig } from '~/kernel/config/AppConfig';
import type { RestService } from '~/server/rest/RestService';
import { type AnalyticsEventArgs, AnalyticsEvents } from '~/vocabulary/AnalyticsEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { SignOnEvents } from '~/vocabulary/events/SignOnEvents';
import { EventType } from '~/vocabulary/EventType';
import type { ProductAnalytics } from './productAnalyticsSdk';
import { type TrackedUser, UsageFeed, type UsageFeedClass } from './UsageFeed';

const logger = makeLogger('user-actions');

const startSdk = async (key: string) => (await import('./productAnalyticsSdk')).startProductAnalytics(key);

/**
 * Sends named actions of the user to the product-analytics service. Without `amplitudeApiKey` it sends nothing and
 * loads no SDK. The key is read at each use, since an organisation's configuration may bring it just before the login.
 */
export class UserActionAnalyticsClass {
  private restService: Pick<RestService, 'get'> | undefined;
  private sdk: { key: string; started: Promise<ProductAnalytics> } | undefined;

  constructor(
    private readonly feed: UsageFeedClass = UsageFeed,
    private readonly config: Pick<AppConfig, 'amplitudeApiKey' | 'id'> = AppConfig,
    private readonly start = startSdk,
  ) {}

  /** Call before the feed is released. */
  init(restService: Pick<RestService, 'get'>): void {
    this.restService = restService;
    const { userAtStart } = this.feed;
    this.setUserIdentity(userAtStart);
    if (userAtStart.id) this.send(userAtStart, AnalyticsEvents.SessionStart);
    this.feed.on(SignOnEvents.onUserRead, (_, user) => this.setUserIdentity(user));
    this.feed.on(CalverinEvents.onLogin, (_login, user) => {
      this.startSession(user).catch((failure: unknown) => logger.warn('the first launch is not known', failure));
    });
  }

  /** Never throws, and never waits. */
  logEvent(...event: AnalyticsEventArgs): void {
    this.send(this.feed.currentUser(), ...event);
  }

  setUserIdentity({ id, position }: TrackedUser = this.feed.currentUser()): void {
    if (!id) return;
    const properties = {
      role: 'role_test',
      org: this.config.id ?? '',
      position: (typeof position === 'string' && position) || 'empty position',
    };
    this.withSdk((sdk) => sdk.identify(id, properties));
  }

  /** Sends "LaunchFirstTime" if the server knows exactly one login of the user. Rejects when the request fails. */
  async launchFirstTimeEvent(): Promise<void> {
    if (!this.config.amplitudeApiKey) return;
    const user = this.feed.currentUser();
    if (!this.restService || !user.id) return logger.warn('rest service or user id is undefined');
    const queryParams = { eventType: EventType.LOGIN, initiator: user.id, limit: 2 };
    const logins = await this.restService.get('/event', { queryParams });
    if (Array.isArray(logins) && logins.length === 1) this.send(user, AnalyticsEvents.LaunchFirstTime);
  }

  private async startSession(user: TrackedUser): Promise<void> {
    this.setUserIdentity(user);
    // A queued login may have ended since, and the server answers only for somebody who is logged in.
    if (user.id === this.feed.currentUser().id) await this.launchFirstTimeEvent();
    this.send(user, AnalyticsEvents.SessionStart);
  }

  private send({ id }: TrackedUser, ...[event, properties]: AnalyticsEventArgs): void {
    this.withSdk((sdk) => sdk.track(id, event, properties));
  }

  /**
   * Runs the calls in order once the SDK has started. If it fails to start, they are dropped and the next call tries
   * again.
   */
  private withSdk(call: (sdk: ProductAnalytics) => void): void {
    const key = this.config.amplitudeApiKey;
    if (!key) return;
    if (this.sdk?.key !== key) this.sdk = { key, started: this.start(key) };
    this.sdk.started
      .then(call, (failure: unknown) => {
        this.sdk = undefined;
        throw failure;
      })
      .catch((failure: unknown) => logger.warn('an action was not sent', failure));
  }
}

export const userActionAnalytics = new UserActionAnalyticsClass();
