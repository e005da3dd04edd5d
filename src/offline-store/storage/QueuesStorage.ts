import { makeLogger } from '~/kernel/base/makeLogger';
import { CurrentUser } from '~/server/session/CurrentUser';
import type { ListStorage } from './ListStorage';
import { noStorage } from './noStorage';
import type { QueueEntry } from './QueueBuffer';
import { type QueueOptions, QueueStorage } from './QueueStorage';
import { type QueueWorld, queueWorld } from './queueWorld';

type OnStarted = (items: readonly QueueEntry[]) => void;

export type CollectionQueue = Pick<QueueOptions, 'max' | 'bigDataMaxChunks' | 'useDetector'> & {
  /** The position in the order in which the lists are restored. */
  priority: number;
  onStarted: OnStarted;
};

const logger = makeLogger('queue-storage');

/** Opens the collections' stored lists and restores them by priority, parents before their children. */
export class QueuesStorageClass {
  /** Set if a stored list is not as long as it was when it was saved. Whoever tells the user resets it. */
  isCorrupted = false;
  private readonly queues = new Map<number, { storage: QueueStorage; onStarted: OnStarted }>();

  constructor(
    private readonly isLoggedIn = () => CurrentUser.isLoggedIn(),
    private readonly world: QueueWorld = queueWorld,
  ) {}

  /** Priorities must be unique. */
  createQu(name: string, { priority, onStarted, ...options }: CollectionQueue): ListStorage {
    const taken = this.queues.get(priority)?.storage.name;
    if (taken) {
      logger.error('trying to use defined priority of qu storage in project loader', name, taken);
      return noStorage;
    }
    const storage = new QueueStorage(name, { ...options, isReplayed: true, onCanStartQu: this.isLoggedIn }, this.world);
    this.queues.set(priority, { storage, onStarted });
    return storage;
  }

  /** Fills the collections from the device, each after all those of a lower priority. */
  async processQuLoading(): Promise<void> {
    const byPriority = [...this.queues].sort(([a], [b]) => a - b).map(([, queue]) => queue);
    // Reading takes long, so it is done side by side.
    const reads = byPriority.map(({ storage }) => readList(storage));
    for (const [index, { onStarted }] of byPriority.entries()) {
      const [list, isCorrupted] = await reads[index]!;
      this.isCorrupted ||= isCorrupted;
      onStarted(list);
    }
  }
}

const readList = (storage: QueueStorage): Promise<[QueueEntry[], boolean]> =>
  new Promise((resolve) => storage.startQu((...answer) => resolve(answer)));

export const QueuesStorage = new QueuesStorageClass();
