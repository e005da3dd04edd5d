import { Broadcast } from '~/kernel/base/Broadcast';
import { Helper } from '~/kernel/Helper';
import { ServerApiRevision } from '~/offline-store/stream/ServerApiRevision';
import { ServerApiRevisionEvents } from '~/vocabulary/events/ServerApiRevisionEvents';
import { MenuHelperClass } from './MenuHelperClass';

function follow(): void {
  if (ServerApiRevision.isClientVersionCorrect()) MenuHelperClass.hideHeaderTop();
  else MenuHelperClass.showHeaderTop();
}

/** Shows the headers' banner while the server knows of a newer app. A browser always runs the newest. */
export function installUpdateBanner(): void {
  Helper.onStart(() => {
    if (!Helper.isNative) return;
    follow();
    Broadcast.on(ServerApiRevisionEvents.clientRevisionChanged, follow);
  });
}
