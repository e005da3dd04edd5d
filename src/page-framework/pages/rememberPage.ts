import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { makeLogger } from '~/kernel/base/makeLogger';
import type { LsStorage } from '~/kernel/storage/LsStorage';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
import type { PageId } from '~/vocabulary/PageId';
import { type MainValues, Route, type RouteClass } from '../router/Route';
import { CheckAuth } from './CheckAuth';
import { LastAddress } from './LastAddress';
import { NO_ADDRESS } from './Navigation';

/** A page id, or main segments of an address by their index. */
export type FallbackPage = string | MainValues;

const FOLLOWED = [RouteEvents.changed, RouteEvents.replaced];
const BOTTOM_ENTRY = '/__drop__';
/** These addresses may carry a token, which must not be stored. */
const SECRET_ADDRESS = /^\/(start|register)(\/|$)/;

const logger = makeLogger('remember-page');

export class RememberPageClass {
  private remembered: string | null = null;
  private readonly excluded = new Set<string>([NO_ADDRESS]);
  private readonly follow = () => this.remember();

  constructor(
    private readonly route: RouteClass = Route,
    private readonly auth: Pick<typeof CheckAuth, 'check'> = CheckAuth,
    private readonly store: Pick<LsStorage<string>, 'read' | 'save'> = LastAddress,
    private readonly bus: EventBus = Broadcast,
  ) {}

  init(isEnabled: boolean, excludedPages: readonly PageId[] = []): void {
    for (const page of excludedPages) this.excluded.add(page);
    if (isEnabled) this.enable();
  }

  enable(): void {
    this.disable();
    this.bus.on(FOLLOWED, this.follow);
  }

  disable(): void {
    this.bus.off(FOLLOWED, this.follow);
  }

  remember(): void {
    const address = this.route.location();
    if (address === BOTTOM_ENTRY || this.excluded.has(this.route.getFieldValueByIndex(0) ?? '')) return;
    this.remembered = address;
    if (!SECRET_ADDRESS.test(address)) this.store.save(address);
  }

  /** Opens the remembered address, or else the first of `fallbacks` that the user may open. */
  open(fallbacks: readonly FallbackPage[]): void {
    const address = this.remembered ?? this.store.read() ?? this.route.location();
    if (this.auth.check(this.route.getFieldValueByIndex(0, address))) {
      this.route.pushState(address);
      return;
    }
    const allowed = fallbacks
      .map((page): MainValues => (typeof page === 'string' ? { 0: page } : page))
      .find((values) => this.auth.check(values[0] ?? ''));
    if (!allowed) {
      logger.error('something wrong with redirect of page, please see rules and workflow of opening pages');
      return;
    }
    logger.warn('address page redirected to default');
    this.route.pushByField(allowed);
  }
}

/** On a phone, reopens the page on which the user left the app. */
export const rememberPage = new RememberPageClass();
