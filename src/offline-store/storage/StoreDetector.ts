import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { makeLogger } from '~/kernel/base/makeLogger';
import type { BrowserStorage } from '~/kernel/storage/createBrowserStorage';
import { localStore } from '~/kernel/storage/localStore';
import { CurrentUser } from '~/server/session/CurrentUser';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { CommandStorageEvents } from '~/vocabulary/events/CommandStorageEvents';
import { PurgeCacheEvents } from '~/vocabulary/events/PurgeCacheEvents';
import { CommandStorage } from '../stream/CommandStorage';
import { isUseOfflineCache } from './isUseOfflineCache';

/** What is being saved of a list: the whole of it in files, or its latest changes. */
export const StorageKind = { SNAPSHOT: '', BUFFER: 'l' } as const;
export type StorageKind = (typeof StorageKind)[keyof typeof StorageKind];

type Mark = 's' | 'd';
/** For each kind, the length of the list at the last save ("c") and whether that save is under way or done ("s"). */
type SaveRecord = Partial<Record<`c${StorageKind}`, number> & Record<`s${StorageKind}`, Mark>>;

const MARKS_KEY = 'us-detect';
const COMMAND_KEY = 'us-load';
const SAVING = 's';
const SAVED = 'd';

const logger = makeLogger('store-detector');

/**
 * Keeps the stored id of the last command from running ahead of the stored lists: a restart reads the commands after
 * that id again, so a command whose changes are not stored yet would be lost.
 */
export class StoreDetectorClass {
  private records: Record<string, SaveRecord> | undefined;
  private readonly waiting = new Set<string>();
  private pendingId: string | undefined;

  constructor(
    private readonly store: BrowserStorage = localStore,
    private readonly isOn = isUseOfflineCache,
  ) {}

  install(bus: EventBus = Broadcast, user: Pick<typeof CurrentUser, 'getUserId'> = CurrentUser): void {
    bus.on(CommandStorageEvents.onSaved, (entryId) => {
      if (entryId === user.getUserId()) this.setUserCmdId(CommandStorage.getLastCmdId(entryId));
    });
    bus.on([CalverinEvents.onLogout, PurgeCacheEvents.onPurged], () => this.clearStorage());
  }

  beforeSaveStorage(name: string, kind: StorageKind, count: number): void {
    this.mark(name, kind, count, SAVING);
  }

  saveStorage(name: string, kind: StorageKind, count: number): void {
    this.mark(name, kind, count, SAVED);
    this.commit();
  }

  isStorageSaved(name: string, kind: StorageKind): boolean {
    return this.read()[name]?.[`s${kind}`] !== SAVING;
  }

  /** Returns nothing for a list that was never saved. */
  getStorageCount(name: string, kind: StorageKind): number | undefined {
    return this.read()[name]?.[`c${kind}`];
  }

  clearStorage(): void {
    this.records = {};
    this.store.remove(MARKS_KEY);
  }

  setUserCmdId(id: string | undefined): void {
    this.pendingId = id;
    this.commit();
  }

  removeUserCmdId(): void {
    this.pendingId = undefined;
    this.store.remove(COMMAND_KEY);
  }

  getUserCmdId(): string | undefined {
    return this.store<string>(COMMAND_KEY) ?? undefined;
  }

  /** Delays saving the id until `updateLastWaitedCmd` is called with the same key. */
  waitCmdUpdate(key: string): void {
    this.waiting.add(key);
  }

  updateLastWaitedCmd(key: string): void {
    if (this.waiting.delete(key)) this.commit();
  }

  private commit(): void {
    if (!this.pendingId || this.waiting.size || !this.isOn()) return;
    if (Object.values(this.read()).some((record) => Object.values(record).includes(SAVING))) return;
    if (this.pendingId === this.getUserCmdId()) return;
    this.store(COMMAND_KEY, this.pendingId);
    logger.log('cmd id updated');
  }

  private mark(name: string, kind: StorageKind, count: number, mark: Mark): void {
    const records = this.read();
    const record = (records[name] ??= {});
    if (record[`c${kind}`] === count && record[`s${kind}`] === mark) return;
    Object.assign(record, { [`c${kind}`]: count, [`s${kind}`]: mark });
    this.store(MARKS_KEY, records);
  }

  private read(): Record<string, SaveRecord> {
    return (this.records ??= this.store<Record<string, SaveRecord>>(MARKS_KEY) ?? {});
  }
}

export const StoreDetector = new StoreDetectorClass();
