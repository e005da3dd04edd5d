import { platform } from '~/kernel/base/platform';
import { app } from '~/kernel/start/app';
import { phoneLists } from '../storage/phoneLists';
import type { StreamQueueItem } from './StreamQueueItem';

/** Keeps the queue of unsent commands over a restart. */
export interface StreamStorage {
  save(queue: readonly StreamQueueItem[]): unknown;
}

/** Opens the storage, which calls `onStarted` once it has read the stored commands. */
export type OpenStreamStorage = (onStarted: (items: readonly StreamQueueItem[]) => void) => StreamStorage;

const noStorage: StreamStorage = { save() {} };

/** The token must not be stored again. A command gets a new one when it is sent. */
const withoutToken = (item: StreamQueueItem): StreamQueueItem => ({ ...item, params: { headers: {} } });

/** A browser keeps nothing. */
export const openStreamStorage: OpenStreamStorage = (onStarted) => {
  if (!platform.isNative) return noStorage;
  const release = app.wait('stream storage');
  void phoneLists.stream.read().then(onStarted).finally(release);
  return { save: (queue) => phoneLists.stream.save(queue.map(withoutToken)) };
};
