import { onEvents } from '~/kernel/base/onEvents';
import type { Release } from '~/kernel/base/Release';
import { Route } from '~/page-framework/router/Route';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';

/**
 * For a page that is about to cover this one, and whose address contains `cover`. Calls `onReturn` once the address is again
 * the present one, but not if the user goes on to a third page.
 */
export function whenUserReturns(cover: string, onReturn: () => void): Release {
  const address = Route.location();
  const stop = onEvents(RouteEvents.changed, (next) => {
    if (next.includes(cover)) return;
    stop();
    // After the other listeners of this change.
    if (next === address) setTimeout(onReturn);
  });
  return stop;
}
