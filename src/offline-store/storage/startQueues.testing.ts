import { EventBus } from '~/kernel/base/EventBus';
import { DeviceBridgeClass } from '~/kernel/device/DeviceBridge';
import { FileApiClass } from '~/kernel/device/files/FileApi';
import { createBrowserStorage } from '~/kernel/storage/createBrowserStorage';
import { LocalPhone, type PhoneSettings } from '../../../local/phone/LocalPhone';
import { CacheObjectsClass } from './CacheObjects';
import { QueueChunkFilesClass } from './QueueChunkFiles';
import type { QueueWorld } from './queueWorld';
import { StoreDetectorClass } from './StoreDetector';

export interface QueuePhone extends PhoneSettings {
  database: string;
  /** Local storage. */
  items: Map<string, string>;
}

/** Starts the app's storage on a simulated phone. Another call with the same database and items is a restart. */
export function startQueues({ items, ...settings }: QueuePhone) {
  const phone = new LocalPhone(settings);
  globalThis.phoneBridge = phone;
  const { faults } = phone;
  const store = createBrowserStorage('queue-test', {
    getItem: (key: string) => items.get(key) ?? null,
    setItem: (key: string, value: string) => faults.runNow('setItem', key, () => items.set(key, value)),
    removeItem: (key: string) => faults.runNow('removeItem', key, () => items.delete(key)),
  } as Storage);

  const bus = new EventBus('queue-test');
  const release = () => {};
  const device = new DeviceBridgeClass(
    bus,
    (hook) => hook(),
    () => release,
  );
  const files = new FileApiClass(
    () => ({ root: 'Queues', enable: true }),
    { on() {}, await: () => release },
    device,
    bus,
    () => release,
  );
  device.install();
  files.install();
  const world: QueueWorld = {
    bus,
    store,
    chunks: new QueueChunkFilesClass(files),
    snapshots: new CacheObjectsClass('objects', undefined, files),
    detector: new StoreDetectorClass(store, () => true),
    names: new Set(),
    isOn: () => true,
    awaitIdle: () => new Promise((resolve) => setTimeout(resolve)),
    awaitFiles: () => new Promise((resolve) => files.onReady(resolve)),
    wait: () => release,
  };
  return { phone, files, world };
}
