import { CommonLogger } from '~/kernel/base/CommonLogger';
import { AwaitDeviceStart } from '~/kernel/device/AwaitDeviceStart';

/**
 * Makes the function that callers await before they use entities. The first call starts the data side. After a failed
 * start the next call tries again, and its success resolves the earlier calls too.
 */
export function makeStartGate(start: () => Promise<unknown>, awaitDevice: () => Promise<void> = AwaitDeviceStart) {
  let isBegun = false;
  let open: () => void;
  const opened = new Promise<void>((resolve) => (open = resolve));

  return async (): Promise<void> => {
    await awaitDevice();
    if (!isBegun) {
      isBegun = true;
      start().then(open, (error: unknown) => {
        isBegun = false;
        CommonLogger.error('the data side could not be started', error);
      });
    }
    return opened;
  };
}
