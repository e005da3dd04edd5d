import { platform } from '../base/platform';
import { DeviceBridge } from './DeviceBridge';

/** Resolves when the phone is ready; in a browser at once, even before the document is. */
export function AwaitDeviceStart(device: Pick<typeof DeviceBridge, 'onReady'> = DeviceBridge): Promise<void> {
  return platform.isNative ? new Promise((resolve) => device.onReady(resolve)) : Promise.resolve();
}
