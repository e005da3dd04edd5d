import { makeLogger } from '~/kernel/base/makeLogger';
import { noStorage } from './noStorage';
import type { QueueOptions, QueueStorage } from './QueueStorage';

const logger = makeLogger('queue-storage');

/** Opens the stored lists of the collections, and hands them over by priority: parents stand before their children. */
export class QueuesStorageClass {
  private readonly names: string[] = [];

  /** Each list has a priority of its own; together they count from 0 without a gap. */
  createQu(name: string, { priority }: QueueOptions & { priority: number }): QueueStorage {
    const taken = this.names[priority];
    if (taken) logger.error('trying to use defined priority of qu storage in project loader', name, taken);
    this.names[priority] ??= name;
    return noStorage;
  }

  /** Answers whether the collections have been filled from the device. */
  processQuLoading(): Promise<boolean> {
    return Promise.resolve(false);
  }
}

export const QueuesStorage = new QueuesStorageClass();
