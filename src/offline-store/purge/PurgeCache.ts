import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { makeLogger } from '~/kernel/base/makeLogger';
import { FileApi, type FileApiClass } from '~/kernel/device/files/FileApi';
import { platform } from '~/kernel/base/platform';
import { coverScreen } from '~/kernel/ports/coverScreen';
import { emptyDatabase } from '~/kernel/ports/emptyDatabase';
import { createBrowserStorage } from '~/kernel/storage/createBrowserStorage';
import { BrowserCommands, COMMANDS_KEY } from '~/data/queue/BrowserCommands';
import { CommandQueueTableName } from '~/data/queue/CommandQueueTableName';
import { DatabaseMarks } from '~/data/local-db/DatabaseMarks';
import { PurgeCacheEvents } from '~/vocabulary/events/PurgeCacheEvents';
import type { EventArgs, RaisableEvent } from '~/vocabulary/eventTable';
import { clearPhoneLists } from '../storage/phoneLists';
import { CommandStorage } from '../stream/CommandStorage';

/** Settings of the device and its organisation, which stay in local storage after a logout. */
const KEPT_KEYS = new Set([
  'fenPoint-machineId',
  'kv-lead-id',
  'kv-user',
  'kv-scc',
  'subnet',
  'subnet-pre',
  'scc',
  'kv-subnet',
  'kv-subnet-pre',
  'kv-reloaded-to-version',
  'subnet-domain',
  'kv-subnet-domain',
  'subnet-file',
  'kv-subnet-file',
  'isOpenOnboardingSchedule',
  'isOpenHelpMessage',
]);
/** Goes last: as long as it is there, the next user's login purges first. */
const FORMER_USER = 'former-user';
const FORMER_USER_KEY = `kv-${FORMER_USER}`;

const logger = makeLogger('purge-cache');

/**
 * An app that is killed from now on, or one that does not use its database yet, as when a session ends during the
 * start, empties it at the next start.
 */
async function noteClean(kept: readonly string[]): Promise<void> {
  if (!platform.isNative) return;
  await DatabaseMarks.beginClean(kept).catch((failure: unknown) =>
    logger.error('the purge could not be noted', failure),
  );
}

/** Removes the offline data of the device, or has it loaded again. */
export class PurgeCacheClass {
  constructor(
    private readonly files: Pick<FileApiClass, 'cleanStartFolders'> = FileApi,
    private readonly area: Storage = localStorage,
    private readonly bus: EventBus = Broadcast,
    private readonly cover: () => () => void = coverScreen,
    private readonly commands: Pick<typeof CommandStorage, 'clearStorage'> = CommandStorage,
  ) {}

  /** Removes everything; with `clearAll` also what belongs to the device. */
  dropAll(done?: (failed: boolean, code: number) => void, clearAll = false): void {
    const uncover = this.cover();
    const end = (failed: boolean, code: number) => {
      if (!failed) this.area.removeItem(FORMER_USER_KEY);
      uncover();
      this.raise(PurgeCacheEvents.onPurged, { error: failed, code });
      done?.(failed, code);
    };
    const isNoted = noteClean([]);
    this.raise(PurgeCacheEvents.onBeforePurge);
    this.files.cleanStartFolders((error, code) => {
      // A negative code means that there is no file storage, and so nothing to remove from it.
      const failed = error && code >= 0;
      if (!failed) {
        this.clearLocalStorage(clearAll);
        this.commands.clearStorage();
      }
      if (failed || !platform.isNative) end(failed, code);
      else
        void isNoted
          .then(clearPhoneLists)
          .then(emptyDatabase)
          .then((isEmpty) => end(!isEmpty, code));
    });
  }

  /** Makes the collections drop their data and load it again. Unsent changes stay. */
  dropCollections(): void {
    void noteClean([CommandQueueTableName]);
    this.bus.trig(PurgeCacheEvents.pleaseDropCollection);
  }

  /** Removes key by key instead of clearing and rewriting: an app killed halfway must not lose its organisation. */
  private clearLocalStorage(clearAll: boolean): void {
    for (const key of Object.keys(this.area)) {
      if (key === FORMER_USER_KEY) continue;
      if (key === `kv-${COMMANDS_KEY}` && !clearAll && !platform.isNative) this.dropCommands();
      else if (clearAll || !KEPT_KEYS.has(key) || !this.area.getItem(key)) this.area.removeItem(key);
    }
  }

  /**
   * Drops only the commands of the user who has left: other users of a browser may work in other tabs, or come back.
   */
  private dropCommands(): void {
    const store = createBrowserStorage('purge-cache', this.area);
    new BrowserCommands(store).save(store(FORMER_USER), []);
  }

  /** A listener's exception must not abort the purge and leave the user's data behind. */
  private raise<Args extends EventArgs>(event: RaisableEvent<Args>, ...args: NoInfer<Args>): void {
    try {
      this.bus.trig<Args>(event, ...args);
    } catch (failure) {
      logger.error('a listener of the purge has failed', failure);
    }
  }
}

export const PurgeCache = new PurgeCacheClass();
