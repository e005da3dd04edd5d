import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { Helper } from '~/kernel/Helper';
import { NavigationEvents, type PageChange } from '~/vocabulary/events/pages/NavigationEvents';
import type { PageId } from '~/vocabulary/PageId';
import { RouteCommander } from '../router/RouteCommander';
import { Navigation, type NavigationClass } from './Navigation';

const REMEMBERED_PAGES = 10;

export function makePageCatcher(
  navigation: NavigationClass = Navigation,
  commander: Pick<typeof RouteCommander, 'getAll'> = RouteCommander,
  bus: EventBus = Broadcast,
) {
  let shownLast: PageId | undefined;
  let history: (PageId | undefined)[] = [];

  return {
    install(onStart = Helper.onStart): void {
      onStart(() => {
        shownLast = navigation.getCurrentPage()?.id;
        bus.on(NavigationEvents.onBeforePageShow, (page) => {
          history = [...history, shownLast].slice(-REMEMBERED_PAGES);
          shownLast = page.id;
        });
      });
    },

    /** The page or popup that was shown before the latest one. */
    getLastPage: (): PageId | undefined => history.at(-1),

    /** Opens a page on which the user picks something. `callback` gets true if the user returns directly from it. */
    switchPageBack(pageId: PageId, callback: (hasReturned: boolean) => void): void {
      const caller = navigation.getCurrentPage()?.id;
      if (!caller) return;
      let isThere = false;
      const follow = ({ nextId }: PageChange) => {
        if (!isThere && nextId === pageId) {
          isThere = true;
          return;
        }
        bus.off(NavigationEvents.onChanged, follow);
        callback(isThere && nextId === caller);
      };
      bus.on(NavigationEvents.onChanged, follow);
      navigation.switchPage(pageId, pageId === 'select-user' ? commander.getAll() : {});
    },
  };
}

/** Remembers which pages were shown. */
export const PageCatcher = makePageCatcher();
