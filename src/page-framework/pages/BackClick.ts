import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { LsStorage } from '~/kernel/storage/LsStorage';
import { sessionStore } from '~/kernel/storage/sessionStore';
import { NavigationEvents } from '~/vocabulary/events/pages/NavigationEvents';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
import type { PageId } from '~/vocabulary/PageId';
import { Route, type RouteClass } from '../router/Route';
import { RouteCommander } from '../router/RouteCommander';
import { CheckAuth } from './CheckAuth';
import { Navigation, type NavigationClass } from './Navigation';

export class BackClickClass {
  /** Which page was open at each entry of the history, which a reload keeps. */
  private readonly visited: (PageId | null | undefined)[];

  constructor(
    private readonly route: RouteClass = Route,
    private readonly navigation: NavigationClass = Navigation,
    private readonly commander: Pick<typeof RouteCommander, 'isExist' | 'removeKey'> = RouteCommander,
    private readonly auth: Pick<typeof CheckAuth, 'check'> = CheckAuth,
    private readonly bus: EventBus = Broadcast,
    private readonly store = new LsStorage<(PageId | null | undefined)[]>('visited-pages', sessionStore),
  ) {
    this.visited = store.read() ?? [];
  }

  install(): void {
    this.bus.on([RouteEvents.changed, NavigationEvents.onChanged], () => {
      this.visited[this.route.position()] = this.navigation.getCurrentPage()?.id;
      this.store.save(this.visited);
    });
  }

  /**
   * Goes back to the previous page, skipping this page's own popups and tabs. If there is none, opens `defaultPage`.
   */
  backPage(pageId: PageId, defaultPage: string): void {
    const position = this.route.position();
    const isFormer = (page?: PageId | null) => Boolean(page && page !== pageId && this.auth.check(page));
    const former = this.visited.slice(0, position).findLastIndex(isFormer);
    if (former >= 0) this.route.go(former - position);
    else this.route.pushByField(0, defaultPage);
  }

  /** Closes a popup by removing these arguments from the address. Goes back if the address has none of them. */
  backPopupPage(keys: string | Readonly<Record<string, unknown>>): void {
    const open = (typeof keys === 'string' ? [keys] : Object.keys(keys)).filter((key) => this.commander.isExist(key));
    if (open.length) this.commander.removeKey(Object.fromEntries(open.map((key) => [key, true])));
    else this.route.back();
  }
}

/** What the back buttons of pages and popups do. */
export const BackClick = new BackClickClass();
