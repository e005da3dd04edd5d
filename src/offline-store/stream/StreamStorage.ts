import { platform } from '~/kernel/base/platform';
import { app } from '~/kernel/start/app';
import type { StreamQueueItem } from './StreamQueueItem';

/** Keeps the unsent commands over a restart. `all` is the whole queue after the change. */
export interface StreamStorage {
  updateItems(all: readonly StreamQueueItem[], changed: StreamQueueItem): void;
  removeItems(all: readonly StreamQueueItem[], removed: StreamQueueItem): void;
  dropStorage(): void;
}

/** Opens the storage, which calls `onStarted` once it has read the stored commands. */
export type OpenStreamStorage = (onStarted: (items: readonly StreamQueueItem[]) => void) => StreamStorage;

const noStorage: StreamStorage = { updateItems() {}, removeItems() {}, dropStorage() {} };

const MAX = 100;

/** The token must not be stored again. A command gets a new one when it is sent. */
const withoutToken = (item: StreamQueueItem): StreamQueueItem => ({ ...item, params: { headers: {} } });

/** A browser keeps nothing, so it does not download the storage either. */
export const openStreamStorage: OpenStreamStorage = (onStarted) => {
  if (!platform.isNative) return noStorage;
  const release = app.wait('stream storage');
  const opening = import('../storage/QueueStorage')
    .then(({ QueueStorage }) => new QueueStorage<StreamQueueItem>('stream', { max: MAX, autoStart: true, onStarted }))
    .finally(release);
  return {
    updateItems: (all, changed) => void opening.then((storage) => storage.updateItems(all, withoutToken(changed))),
    removeItems: (all, removed) => void opening.then((storage) => storage.removeItems(all, removed)),
    dropStorage: () => void opening.then((storage) => storage.dropStorage()),
  };
};
