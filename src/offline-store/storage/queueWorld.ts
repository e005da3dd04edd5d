import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { FileApi } from '~/kernel/device/files/FileApi';
import { awaitIdle } from '~/kernel/dom/awaitIdle';
import { app } from '~/kernel/start/app';
import type { BrowserStorage } from '~/kernel/storage/createBrowserStorage';
import { localStore } from '~/kernel/storage/localStore';
import { CacheObjects } from './CacheObjects';
import { isUseOfflineCache } from './isUseOfflineCache';
import { QueueChunkFiles, type QueueChunkFilesClass } from './QueueChunkFiles';
import type { SnapshotStore } from './SnapshotStore';
import { StoreDetector, type StoreDetectorClass } from './StoreDetector';

/** The dependencies of the queue storages, which tests replace. */
export interface QueueWorld {
  bus: EventBus;
  store: BrowserStorage;
  chunks: QueueChunkFilesClass;
  snapshots: SnapshotStore;
  detector: StoreDetectorClass;
  /** The names that are taken. */
  names: Set<string>;
  isOn(): boolean;
  awaitFiles(): Promise<unknown>;
  awaitIdle(): Promise<unknown>;
  /** Delays the start of the app until the returned function is called. */
  wait(name: string): () => void;
}

export const queueWorld: QueueWorld = {
  bus: Broadcast,
  store: localStore,
  chunks: QueueChunkFiles,
  snapshots: CacheObjects,
  detector: StoreDetector,
  names: new Set(),
  isOn: isUseOfflineCache,
  awaitIdle,
  awaitFiles: () => new Promise((resolve) => FileApi.onReady(resolve)),
  wait: (name) => app.wait(name),
};
