import { makeLogger } from '~/kernel/base/makeLogger';
import { Suspend } from '~/kernel/base/Suspend';
import { guid } from '~/kernel/values/guid';
import { latestOnly } from '~/kernel/values/latestOnly';
import { PurgeCacheEvents } from '~/vocabulary/events/PurgeCacheEvents';
import type { ListStorage, WholeList } from './ListStorage';
import { type BufferRecord, idOf, QueueBuffer, type QueueEntry, type TakenChanges, toRecord } from './QueueBuffer';
import { type QueueWorld, queueWorld } from './queueWorld';
import type { SnapshotStore } from './SnapshotStore';
import { StorageKind } from './StoreDetector';
import { StoredList } from './StoredList';

type OnStarted<Entry> = (list: Entry[], isCorrupted: boolean) => void;

export interface QueueOptions<Entry extends QueueEntry = QueueEntry> {
  /** The most entries that are kept as single changes; a longer list is stored as a whole. */
  max: number;
  /** How many changed entries local storage holds before they move to a file. */
  mapBuffMax?: number;
  /** Items per file of a long list. */
  bigDataMaxChunks?: number;
  /** Whether the list takes part in `StoreDetector`. */
  useDetector?: boolean;
  /**
   * Whether older changes move to files of their own. Otherwise the whole list is written then, always under the name
   * that `storageFileName` has set.
   */
  useChunks?: boolean;
  /**
   * Whether a restart repeats changes that were not stored, from the server's log and the commands still to be sent.
   */
  isReplayed?: boolean;
  cacheModule?: SnapshotStore;
  /** Reads the stored list at once. The app's start waits for it. */
  autoStart?: boolean;
  onStarted?: OnStarted<Entry>;
  /** When it returns false, an empty list is delivered. */
  onCanStartQu?: () => boolean;
}

/** Where the list as it was last stored as a whole is found. */
interface Base {
  /** The name of its files. Every base has a new one, so the files of older bases are never mistaken for its own. */
  file: string;
  /** Whether there is a snapshot. A short list is stored among the changes instead. */
  state: typeof WITH_SNAPSHOT | typeof COMPLETE;
  /** How many files of changes there were when this record was saved. */
  chunks?: number;
}

const WITH_SNAPSHOT = 9;
const COMPLETE = 4;
const FOLDER = 'qu-v2';

const MAX_CHANGED_IDS = 10;
/**
 * A list is written anew when its changes fill more than `MAX_CHUNK_FILES` files and are a fair share of it, or when
 * they fill more than `MOST_CHUNK_FILES`.
 */
const MAX_CHUNK_FILES = 10;
const FAIR_SHARE = 0.1;
const MOST_CHUNK_FILES = 100;
/** Local storage is small, and writing to it blocks the page. What exceeds this goes to files only. */
const MAX_IN_LOCAL_STORAGE = 500;

const logger = makeLogger('qu-storage');

/**
 * Keeps one list on the phone without rewriting it at every change: the latest changes in local storage, older ones in
 * numbered files, and below them the list as it was last stored as a whole.
 *
 * The record in local storage names the files that belong to it. Replacing that record is therefore the one moment at
 * which a new list takes the place of the old one, and the app may be stopped at any other.
 */
export class QueueStorage<Entry extends QueueEntry = QueueEntry> implements ListStorage<Entry> {
  private readonly key: string;
  private readonly isSetUp: boolean;
  private readonly snapshots: SnapshotStore;
  private buffer!: QueueBuffer;
  private base!: Base;
  /** The base that local storage named at the start. */
  private startFile!: string;
  private isSaved = true;
  /** Unknown until the files have been counted. */
  private chunkCount: number | undefined;
  private length = 0;
  /** Whether the start has found so many files that the list had better be written anew. */
  private isScattered = false;
  /** The length at the last save before the restart, unless the list has changed since. */
  private expectedLength: number | undefined;
  private isRefilling = false;
  /** The buffer whose changes are moving to files. */
  private moving: QueueBuffer | undefined;
  /** How many writes of the whole list are waiting or under way. */
  private snapshotWrites = 0;
  private readonly lists = latestOnly();
  /** The file operations of one list run one after another, once the phone's files can be used. */
  private turn: Promise<unknown> | undefined;

  constructor(
    readonly name: string,
    private readonly options: QueueOptions<Entry>,
    private readonly world: QueueWorld = queueWorld,
  ) {
    this.key = `qu-v2|${name}`;
    this.snapshots = options.cacheModule ?? world.snapshots;
    this.isSetUp = !world.names.has(name);
    if (!this.isSetUp) logger.error(`queue storage "${name}"already exists`);
    world.names.add(name);
    this.load();
    world.bus.on(PurgeCacheEvents.onPurged, ({ error }) => {
      if (!error) this.load();
    });
    if (options.autoStart && this.isOn()) this.startQu(options.onStarted, world.wait(`qu-cache:${name}`));
  }

  /** Reads the stored list. `release` is called last, in any case. */
  startQu(onStarted?: OnStarted<Entry>, release = () => {}): void {
    if (onStarted) void this.deliver(onStarted).finally(release);
  }

  updateItems(all: WholeList, items?: Entry | readonly Entry[]): void {
    this.record(all, toList(items), []);
  }

  removeItems(all: WholeList, items?: Entry | readonly Entry[]): void {
    this.record(all, [], toList(items).map(idOf));
  }

  commitItems(all: WholeList, updated: readonly Entry[] = [], removedIds: readonly string[] = []): void {
    logger.log(`commit! qu.len=${all.length} r.len=${removedIds.length} u.len=${updated.length}`);
    this.record(all, updated, removedIds);
  }

  flushToStorage(all: readonly Entry[]): Suspend {
    if (!this.isWorking()) return new Suspend().resolve(all);
    if (all.length >= this.options.max) return this.saveToExternal(all);
    this.replace(all);
    return this.isSaved ? new Suspend().resolve(all) : new Suspend().reject(all);
  }

  /** Writes the whole list to files. What changes meanwhile is kept as changes of the new list. */
  saveToExternal(all: readonly Entry[]): Suspend {
    const result = new Suspend();
    if (!this.isWorking()) return result.resolve(all);
    logger.log(`saveDataToExternal ${this.name} ${all.length}`);
    const isNewest = this.lists.next();
    const included = this.buffer.take();
    this.length = all.length;
    this.snapshotWrites++;
    this.mark(StorageKind.SNAPSHOT, false);
    void this.inTurn(async () => {
      try {
        if (isNewest()) await this.writeSnapshot(all, included, isNewest);
        result.resolve(all);
      } catch (failure) {
        logger.error('saveDataToExternal()', failure);
        result.reject(failure);
      } finally {
        this.snapshotWrites--;
      }
    });
    return result;
  }

  dropStorage(): void {
    if (this.isOn()) this.replace([]);
  }

  async tidyUp(save: () => unknown): Promise<void> {
    if (!this.isScattered) return;
    await this.world.awaitIdle();
    // The list may have been replaced meanwhile, or be about to be.
    if (this.isScattered && this.isWorking()) save();
  }

  /** Returns the name of the list's files, and sets it first if one is given. */
  storageFileName(file?: string): string {
    if (file && file !== this.base.file) {
      this.buffer = new QueueBuffer();
      this.base = { ...this.base, file, state: WITH_SNAPSHOT };
      this.save();
    }
    return this.base.file;
  }

  waitForSetData(): void {
    this.isRefilling = true;
  }

  startSetData(): void {
    this.isRefilling = false;
  }

  isWorking(): boolean {
    return this.isOn() && !this.isRefilling;
  }

  private isOn(): boolean {
    return this.isSetUp && this.world.isOn();
  }

  /** Takes over what local storage holds: at the start, and after a purge has emptied it. */
  private load(): void {
    const { store, detector } = this.world;
    const stored = store<BufferRecord & Base>(this.key);
    const { file = this.name, state = COMPLETE, chunks } = stored ?? {};
    this.lists.drop();
    this.buffer = new QueueBuffer(stored ?? {});
    this.base = { file, state, chunks };
    this.startFile = file;
    this.chunkCount = undefined;
    const isComplete = Object.values(StorageKind).every((kind) => detector.isStorageSaved(this.name, kind));
    this.expectedLength = isComplete ? detector.getStorageCount(this.name, StorageKind.BUFFER) : undefined;
  }

  private async deliver(onStarted: OnStarted<Entry>): Promise<void> {
    const canStart = this.isOn() && this.options.onCanStartQu?.() !== false;
    try {
      const reading = canStart && this.inTurn(() => this.read(onStarted));
      // Also after a session has ended by itself: nobody else may find its lists.
      if (this.isOn() && this.options.useChunks !== false) void this.inTurn(() => this.removeOthers());
      if (reading) await reading;
      else onStarted([], false);
    } catch (failure) {
      logger.error(`the list "${this.name}" could not be delivered`, failure);
    }
  }

  private async read(onStarted: OnStarted<Entry>): Promise<void> {
    const { chunks } = this.world;
    const { base } = this;
    const { file, state } = base;
    const parts: (Partial<BufferRecord> | undefined)[] = state === WITH_SNAPSHOT ? [await this.readSnapshot(file)] : [];
    const count = await chunks.count(file);
    let changes = 0;
    for (let index = 0; index < count; index++) {
      const part = await chunks.read(file, index);
      parts.push(part);
      changes += part?.portions.length ?? 0;
    }
    // The list was replaced meanwhile, or dropped at a logout.
    if (base !== this.base) return this.read(onStarted);
    this.chunkCount = count;

    // The rest is synchronous, so that no change is made between the delivery and what it contains.
    const stored = new StoredList();
    for (const part of [...parts, toRecord(this.buffer.take())]) stored.apply(part ?? {});
    const list = stored.toArray() as Entry[];
    // Local storage went back when the web view was killed, and knows the length of an older list.
    if (count > (base.chunks ?? count)) this.expectedLength = undefined;
    const isCorrupted = parts.includes(undefined) || (this.expectedLength ?? list.length) !== list.length;
    if (isCorrupted) logger.error(`qu for "${this.name}" is corrupted`, this.expectedLength, list.length);
    else {
      this.length = list.length;
      for (const kind of Object.values(StorageKind)) this.mark(kind, true);
      // A damaged list is left alone: its files may be readable at the next start.
      const isFairShare = changes >= list.length * FAIR_SHARE;
      this.isScattered = count > (isFairShare ? MAX_CHUNK_FILES : MOST_CHUNK_FILES);
    }
    onStarted(list, isCorrupted);
  }

  /** Returns nothing if the list cannot be read. */
  private async readSnapshot(file: string): Promise<Partial<BufferRecord> | undefined> {
    try {
      return { portions: [(await this.snapshots.read(file, FOLDER)) as QueueEntry[]].flat() };
    } catch (failure) {
      logger.warn(`external data is not exist: "${this.name}"`, failure);
      // A name that the owner has just set may have no list yet.
      return this.options.useChunks === false ? {} : undefined;
    }
  }

  private record(all: WholeList, updated: readonly Entry[], removedIds: readonly string[]): void {
    if (!this.isWorking() || !(updated.length + removedIds.length)) return;
    for (const entry of updated) this.buffer.update(entry);
    for (const id of removedIds) this.buffer.remove(id);
    this.length = all.length;
    this.expectedLength = undefined;
    const { isReplayed, max } = this.options;
    // Events may come faster than files are written. Saving all that waits for a file with every event would halt the
    // page.
    if (isReplayed && this.moving === this.buffer && this.buffer.size > max) this.mark(StorageKind.BUFFER, false);
    else this.saveBuffer();
    if (!this.isOverflowing() || this.moving) return;
    if (this.options.useChunks === false) return void this.saveToExternal([...(all as readonly Entry[])]);
    this.moving = this.buffer;
    void this.inTurn(() => this.moveToFiles()).finally(() => (this.moving = undefined));
  }

  private isOverflowing(): boolean {
    const { max, mapBuffMax = MAX_CHANGED_IDS } = this.options;
    return this.buffer.size > Math.min(max, mapBuffMax);
  }

  private async moveToFiles(): Promise<void> {
    const { chunks } = this.world;
    // The next snapshot lacks what has changed since it was asked for, and makes the files below the old one void.
    while (this.isOverflowing() && !this.snapshotWrites) {
      const { buffer, base } = this;
      const index = this.chunkCount ?? (await chunks.count(base.file));
      // The list was replaced or purged meanwhile.
      if (buffer !== this.buffer) return;
      const changes = buffer.take(MAX_IN_LOCAL_STORAGE);
      const isWritten = await chunks.write(base.file, index, toRecord(changes));
      if (buffer !== this.buffer) return chunks.removeAll(base.file);
      if (!isWritten) return this.saveBuffer();
      this.chunkCount = index + 1;
      buffer.forget(changes);
      this.saveBuffer();
    }
  }

  private async writeSnapshot(all: readonly Entry[], included: TakenChanges, isNewest: () => boolean): Promise<void> {
    const file = this.takeName();
    await this.snapshots.write(file, FOLDER, all, this.options.bigDataMaxChunks);
    if (isNewest()) {
      this.buffer.forget(included);
      this.setBase(file, WITH_SNAPSHOT);
    } else if (file !== this.base.file) await this.snapshots.remove(file, FOLDER);
  }

  /** Begins a new list that is short enough for local storage. */
  private replace(all: readonly Entry[]): void {
    this.lists.drop();
    this.buffer = new QueueBuffer({ portions: all });
    this.length = all.length;
    this.setBase(this.takeName(), COMPLETE);
  }

  private takeName(): string {
    return this.options.useChunks === false ? this.base.file : `${this.name}-${guid()}`;
  }

  private setBase(file: string, state: Base['state']): void {
    this.base = { ...this.base, file, state };
    this.chunkCount = 0;
    this.isScattered = false;
    this.expectedLength = undefined;
    this.saveBuffer();
    this.mark(StorageKind.SNAPSHOT, true);
  }

  /**
   * Removes the files of earlier bases, and of those that were not finished. Only at a start: if the web view is
   * killed, local storage goes back by half a minute or more, and may name a base that has been replaced since.
   */
  private removeOthers(): Promise<void> {
    return this.world.chunks.removeOthers(this.name, [this.startFile, this.base.file]);
  }

  private saveBuffer(): void {
    this.mark(StorageKind.BUFFER, false);
    if (this.save() && this.buffer.size <= MAX_IN_LOCAL_STORAGE) this.mark(StorageKind.BUFFER, true);
  }

  private save(): boolean {
    // The oldest changes come first, so an id that was saved before is saved again in its newest form.
    const changes = toRecord(this.buffer.take(MAX_IN_LOCAL_STORAGE));
    const { chunkCount = this.base.chunks } = this;
    this.isSaved = this.world.store(this.key, { ...changes, ...this.base, chunks: chunkCount }) !== null;
    return this.isSaved;
  }

  private mark(kind: StorageKind, isSaved: boolean): void {
    if (this.options.useDetector === false) return;
    const { detector } = this.world;
    if (isSaved) detector.saveStorage(this.name, kind, this.length);
    else detector.beforeSaveStorage(this.name, kind, this.length);
  }

  private inTurn<Result>(work: () => Promise<Result>): Promise<Result> {
    const done = (this.turn ?? this.world.awaitFiles()).then(work);
    this.turn = done.catch((failure: unknown) => logger.error(`"${this.name}": a file operation has failed`, failure));
    return done;
  }
}

const toList = <Entry>(items: Entry | readonly Entry[] | undefined): readonly Entry[] =>
  Array.isArray(items) ? items : items === undefined ? [] : [items as Entry];
