import { onEvents } from '~/kernel/base/onEvents';
import type { Release } from '~/kernel/base/Release';
import { Route } from '~/page-framework/router/Route';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';

/**
 * For a page that is about to cover this one, and whose address contains `cover`. Calls `onLeave` once the user has
 * left it, with false if he has gone on to a third page instead of back to the present address.
 */
export function whenUserLeaves(cover: string, onLeave: (isBack: boolean) => void): Release {
  const address = Route.location();
  const stop = onEvents(RouteEvents.changed, (next) => {
    if (next.includes(cover)) return;
    stop();
    // After the other listeners of this change.
    setTimeout(() => onLeave(next === address));
  });
  return stop;
}
