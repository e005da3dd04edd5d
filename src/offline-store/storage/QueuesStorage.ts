import { makeLogger } from '~/kernel/base/makeLogger';
import { noStorage } from './noStorage';
import type { QueueOptions, QueueStorage } from './QueueStorage';

const logger = makeLogger('queue-storage');

/** Opens the collections' stored lists and restores them by priority, parents before their children. */
export class QueuesStorageClass {
  private readonly names: string[] = [];

  /** Priorities must be unique, and count from 0 without a gap. */
  createQu(name: string, { priority }: QueueOptions & { priority: number }): QueueStorage {
    const taken = this.names[priority];
    if (taken) logger.error('trying to use defined priority of qu storage in project loader', name, taken);
    this.names[priority] ??= name;
    return noStorage;
  }

  /** Resolves to true if the collections were filled from the device. */
  processQuLoading(): Promise<boolean> {
    return Promise.resolve(false);
  }
}

export const QueuesStorage = new QueuesStorageClass();
