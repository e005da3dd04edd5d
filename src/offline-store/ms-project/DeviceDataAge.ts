import { Broadcast } from '~/kernel/base/Broadcast';
import { getNow } from '~/kernel/dates/getNow';
import { LsStorage } from '~/kernel/storage/LsStorage';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';

const OLD_AFTER_MS = 24 * 3_600_000;

/** Since when the device has been offline. Kept over restarts. */
const lastOnline = new LsStorage<number>('last-online');

/** Schedules change often, so after a day offline the device's copy is too old to be edited. */
export const DeviceDataAge = {
  install(): void {
    if (OnlineCheck.isOnline()) lastOnline.clear();
    // `offline` is not raised when the app starts without a connection.
    Broadcast.on(OnlineCheckEvents.checked, () => {
      if (OnlineCheck.isOnline()) lastOnline.clear();
      else if (!lastOnline.read()) lastOnline.save(getNow());
    });
  },

  isOld: (): boolean => getNow() - (lastOnline.read() ?? getNow()) > OLD_AFTER_MS,
};
