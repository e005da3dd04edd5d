import { FileApiEvents } from '~/vocabulary/events/FileApiEvents';
import { Broadcast } from '../../base/Broadcast';
import { makeLogger } from '../../base/makeLogger';
import { platform } from '../../base/platform';
import { Suspend } from '../../base/Suspend';
import type { FileRecord, PhoneEntry, TransferProgress } from '../../bridge/PhoneBridge';
import { AppConfig } from '../../config/AppConfig';
import { UseConfig } from '../../config/UseConfig';
import { app } from '../../start/app';
import { sha512 } from '../../text/sha512';
import { latestOnly } from '../../values/latestOnly';
import { DeviceBridge } from '../DeviceBridge';
import type { FileBackend, FileCallback, FileDownload, FileUpload, StoredFile } from './FileBackend';
import { fileAnswer } from './fileAnswer';
import { FileCodes } from './FileCodes';
import { FileQueue } from './FileQueue';
import { FileUtils } from './FileUtils';
import { MoveFromInternalToCompatibility } from './MoveFromInternalToCompatibility';
import { NativeFileBackend } from './NativeFileBackend';
import { NativeFilePathConverter } from './NativeFilePathConverter';

declare module '~/vocabulary/payloads' {
  interface Payloads {
    filesReady: FilesReady;
  }
}

/** A path, or an object of the older store that has one. */
export type StoredPath = string | { getRelative(): string };

export interface FileWrite {
  path: StoredPath;
  data: BlobPart;
  onComplete?: FileCallback;
  /** Writes at once, bypassing the queue. */
  force?: boolean;
}

/**
 * The result of starting the storage. `error`, `code` and `data` are those of the last folder that could not be
 * created.
 */
export interface FilesReady {
  ready: boolean;
  error: boolean;
  code: number;
  data: unknown;
}

/** Maps remote addresses to local files. */
export interface UrlStore {
  isExist(address: string, callback: FileCallback<unknown>): void;
  getFilePath(address: string): string;
  download?(address: string, callback: FileCallback<unknown>, onProgress?: TransferProgress): void;
  onProgress?: TransferProgress;
}

interface StartFolder {
  name: string;
  onStart?: FileCallback<PhoneEntry>;
  onStop?: () => void;
}

const NOT_READY: FilesReady = { ready: false, error: false, code: FileCodes.UNKNOWN, data: null };

const logger = makeLogger('file-api');
const pathText = (path: StoredPath) => (typeof path === 'string' ? path : path.getRelative());

/**
 * The app's files on the phone, all below one root folder. Operations run one at a time, in call order, and each calls
 * back with (error, code, result). In a browser there is no file storage.
 */
export class FileApiClass {
  private root = '';
  private isEnabled = false;
  private backend: FileBackend | undefined;
  private ready = NOT_READY;
  private areFoldersOpen = false;
  private readonly folders: StartFolder[] = [{ name: 'temp' }];
  private readonly queue = new FileQueue();
  private readonly starts = latestOnly();

  constructor(
    private readonly config = () => AppConfig.fileApi,
    private readonly useConfig: Pick<typeof UseConfig, 'on' | 'await'> = UseConfig,
    private readonly device: Pick<typeof DeviceBridge, 'onReady'> = DeviceBridge,
    private readonly bus = Broadcast,
    private readonly wait = (name: string): (() => void) => app.wait(name),
  ) {}

  install(): void {
    this.readConfig();
    const phone = globalThis.phoneBridge;
    const earlierRoot = this.root;
    if (phone) {
      const moveEarlierFiles = (done: () => void) => MoveFromInternalToCompatibility(done, this, earlierRoot);
      this.setModule(new NativeFileBackend(phone, moveEarlierFiles));
    }
    this.useConfig.on(({ useNew }) => {
      if (!useNew) return;
      // The change of configuration must wait until the new organisation's folders are ready.
      const release = this.useConfig.await();
      this.readConfig();
      this.ready = NOT_READY;
      this.start(release);
    });
    this.start();
  }

  setModule(backend: FileBackend): void {
    this.backend = backend;
  }

  /** Gets or sets whether the file storage is enabled. */
  enable(isEnabled = this.isEnabled): boolean {
    this.isEnabled = isEnabled;
    return isEnabled;
  }

  /**
   * Calls back at once if the storage has started; otherwise when it starts, and again at each restart. In a browser it
   * calls back at once, with `error` true and `ready` false.
   */
  onReady(callback: (ready: FilesReady) => void): void {
    if (!platform.isNative) {
      this.ready = { ...this.ready, error: true };
      callback(this.ready);
    } else if (this.ready.ready) callback(this.ready);
    else {
      this.bus.on(FileApiEvents.ready, (ready) => {
        callback(ready);
      });
    }
  }

  /** Registers a folder that is made at each start, and anew after a purge. After the start it is made at once. */
  addStartFolder(name: string, onStart?: FileCallback<PhoneEntry>, onStop?: () => void): void {
    const folder = { name, onStart, onStop };
    this.folders.push(folder);
    // Queued, so that it comes after a purge that is under way, which makes the folder itself.
    if (this.areFoldersOpen)
      this.put(undefined, async (backend, done) => done(...(await this.openFolder(backend, folder))));
  }

  getStartFolders(): string[] {
    return this.folders.map(({ name }) => name);
  }

  /** Reads a text file (json, txt, text) as text, any other as a data URL. */
  read(path: StoredPath, callback?: FileCallback<string>): void {
    const file = this.resolve(path);
    this.put(callback, (backend, done) => backend.read(file, done));
  }

  /** A missing file is not an error: the callback gets (false, NOT_FOUND_ERR, false). */
  isExist(path: StoredPath, callback?: FileCallback<FileRecord | false>): void {
    const file = this.resolve(path);
    this.put(callback, (backend, done) => backend.isExist(file, done));
  }

  write(write: FileWrite): void;
  write(path: StoredPath, data: BlobPart, callback?: FileCallback): void;
  write(first: StoredPath | FileWrite, ...rest: [data?: BlobPart, callback?: FileCallback]): void {
    const isRecord = typeof first === 'object' && !('getRelative' in first);
    const { path, data, onComplete, force } = isRecord
      ? first
      : { path: first, data: rest[0] ?? '', onComplete: rest[1], force: false };
    const { length } = data as { length?: number };
    if (length) logger.log('fileApi.write', length);
    const file = this.resolve(path);
    if (force && !this.obstacle()) this.backend!.write(file, data, onComplete ?? (() => {}));
    else this.put(onComplete, (backend, done) => backend.write(file, data, done));
  }

  remove(path: StoredPath, callback?: FileCallback): void {
    const file = this.resolve(path);
    this.put(callback, (backend, done) => backend.remove(file, done));
  }

  /** Unlike `folder`, `source` is not resolved against the root folder. */
  copyTo(source: string, folder: StoredPath, name: string, callback?: FileCallback<PhoneEntry>): void {
    const target = this.resolve(folder);
    this.put(callback, (backend, done) => backend.copyTo(source, target, name, done));
  }

  /** Treats `source` as `copyTo` does. The target is a folder and a name, or one path. */
  moveTo(source: string, target: StoredPath, callback?: FileCallback<PhoneEntry>): void;
  moveTo(source: string, folder: StoredPath, name: string, callback?: FileCallback<PhoneEntry>): void;
  moveTo(
    source: string,
    target: StoredPath,
    ...rest: [callback?: FileCallback<PhoneEntry>] | [name: string, callback?: FileCallback<PhoneEntry>]
  ): void {
    const path = this.resolve(target);
    const lastSlash = path.lastIndexOf('/');
    const [folder, name, callback] =
      typeof rest[0] === 'string'
        ? [path, rest[0], rest[1]]
        : [path.slice(0, lastSlash), path.slice(lastSlash + 1), rest[0]];
    this.put(callback, (backend, done) => backend.moveTo(source, folder, name, done));
  }

  /** The path is not resolved against the root folder. */
  getMeta(file: string | PhoneEntry, callback?: FileCallback<StoredFile>): void {
    this.put(callback, (backend, done) => backend.getMeta(file, done));
  }

  createFolder(path: StoredPath, callback?: FileCallback<PhoneEntry>): void {
    const folder = this.resolve(path);
    this.put(callback, (backend, done) => backend.createFolder(folder, done));
  }

  getFolder(path: StoredPath, callback?: FileCallback<PhoneEntry>): void {
    const folder = this.resolve(path);
    this.put(callback, (backend, done) => backend.getFolder(folder, done));
  }

  isFolderExist(path: StoredPath, callback?: FileCallback<PhoneEntry | false>): void {
    const folder = this.resolve(path);
    this.put(callback, (backend, done) => backend.isFolderExist(folder, done));
  }

  getFolderEntries(path: StoredPath, callback?: FileCallback<PhoneEntry[]>): void {
    const folder = this.resolve(path);
    this.put(callback, (backend, done) => backend.getFolderEntries(folder, done));
  }

  removeFolder(path: StoredPath, callback?: FileCallback): void {
    const folder = this.resolve(path);
    this.put(callback, (backend, done) => backend.removeFolder(folder, done));
  }

  copyFolder(from: StoredPath, to: StoredPath, callback?: FileCallback<PhoneEntry>): void {
    const [source, target] = [this.resolve(from), this.resolve(to)];
    this.put(callback, (backend, done) => backend.copyFolder(source, target, done));
  }

  moveFolder(from: StoredPath, to: StoredPath, callback?: FileCallback<PhoneEntry>): void {
    const [source, target] = [this.resolve(from), this.resolve(to)];
    this.put(callback, (backend, done) => backend.moveFolder(source, target, done));
  }

  /** Fetches a remote file; other operations go on meanwhile. */
  download({ fromUrl, toPath, onProgress, onComplete }: FileDownload): void {
    const target = this.resolve(toPath);
    this.put<PhoneEntry>(onComplete, (backend, done, next) => {
      next();
      backend.download({ fromUrl, toPath: target, onProgress, onComplete: done });
    });
  }

  /** Sends a file; other operations go on meanwhile. */
  upload(
    serverUrl: string,
    path: StoredPath,
    options: FileUpload,
    callback?: FileCallback<{ response: string }>,
  ): void {
    const file = options.useAppFolder === false ? pathText(path) : this.resolve(path);
    this.put<{ response: string }>(callback, (backend, done, next) => {
      next();
      backend.upload(serverUrl, file, options, done);
    });
  }

  /** Removes everything below the root folder and recreates the start folders, before any later operation runs. */
  cleanStartFolders(callback?: FileCallback): void {
    this.put(callback, async (backend, done) => {
      this.stopFolders();
      const removal = await fileAnswer((removed) => backend.removeFolder(this.root, removed));
      // Even if the removal failed: without their folders the stores could save nothing until the next start.
      const { error, code, data } = await this.openFolders(backend);
      if (removal[0]) done(...removal);
      else done(error, code, data);
    });
  }

  /** Calls back with a displayable local address for a remote file, downloading it through `store` if necessary. */
  processUrlForStore(address: string, store: UrlStore, callback?: FileCallback<string>): void {
    this.put<string>(callback, (_backend, done, next) => {
      next();
      const short = `${address.slice(0, 25)}...${address.slice(-25)}`;
      logger.log(`processUrlForStore: ${short}`);
      // Converted lazily: some phones can convert only the address of a file that exists.
      const path = () => NativeFilePathConverter.convert(store.getFilePath(address));
      store.isExist(address, (error, code, file) => {
        logger.log(`processUrlForStore.isExist: ${short}; error=${error}; code=${code}`);
        if (!error && file) return done(false, code, path());
        if (!store.download) return done(error, code, '');
        logger.log(`processUrlForStore.download.start: ${short}`);
        const onDownload: FileCallback = (hasFailed, endCode) => {
          logger.log(`processUrlForStore.download.end: ${short}; error=${hasFailed}; code=${endCode}`);
          done(hasFailed, endCode, hasFailed ? '' : path());
        };
        store.download(address, onDownload, store.onProgress);
      });
    });
  }

  /** Runs one of the operations above and returns a `Suspend` instead of taking a callback. */
  request(operation: keyof FileBackend & keyof FileApiClass, args: readonly unknown[]): Suspend {
    const suspend = new Suspend();
    const run = this[operation] as (...args: unknown[]) => void;
    run.call(this, ...args, (error: boolean, code: number, result: unknown) => {
      if (error) suspend.reject(code, result);
      else suspend.resolve(result);
    });
    return suspend;
  }

  /** The full native address of a path, empty while there is no file storage. */
  getFilePath(path: StoredPath): string {
    return this.obstacle() ? '' : this.backend!.getFilePath(this.resolve(path));
  }

  getRootPath(): string {
    return this.obstacle() ? '' : this.backend!.getRootPath();
  }

  getAppStorageDir(): string {
    return this.obstacle() ? '' : this.backend!.getAppStorageDir();
  }

  getRoot(): string {
    return this.root;
  }

  getCodes(): typeof FileCodes {
    return FileCodes;
  }

  getExtension(path: string): string {
    return FileUtils.getExtension(path);
  }

  getFileName(path: string): string {
    return FileUtils.getFileName(path);
  }

  getEncodedPath(path: string): string {
    return FileUtils.getEncodedPath(path);
  }

  /** The name under which the file of a remote address is kept: the same in every run. */
  getHash(address: string): string {
    return `${sha512(address)}.${FileUtils.getExtension(address)}`;
  }

  private readConfig(): void {
    const { root = '', enable } = this.config();
    this.root = root;
    this.isEnabled = enable;
  }

  private start(onDone = () => {}): void {
    if (!platform.isNative) {
      this.isEnabled = false;
      return onDone();
    }
    const isNewest = this.starts.next();
    const release = this.wait('file-api');
    // The app's start waits for `release`, so every path must get here, also without a storage.
    const finish = (result: FilesReady) => {
      try {
        logger.log('fileApiEvs.ready');
        release();
        if (!isNewest()) return;
        this.ready = result;
        this.bus.trig(FileApiEvents.ready, result);
      } finally {
        onDone();
      }
    };
    this.device.onReady(() => {
      this.queue.startQueue();
      this.stopFolders();
      this.put<FilesReady>(
        (error, code, opened) => {
          if (opened) this.backend!.onApiStart(() => finish(opened));
          else finish({ ready: true, error, code, data: '' });
        },
        async (backend, done) => done(false, FileCodes.OK, isNewest() ? await this.openFolders(backend) : undefined),
      );
    });
  }

  private async openFolders(backend: FileBackend): Promise<FilesReady> {
    const result: FilesReady = { ready: true, error: false, code: FileCodes.OK, data: '' };
    logger.log('start create root folder');
    await fileAnswer((done) => backend.createFolder(this.root, done));
    logger.log('root folder is created');
    // Keeps the pictures out of the phone's gallery.
    await fileAnswer((done) => backend.write(this.resolve('.nomedia'), '', done));
    for (const folder of this.folders) {
      const [error, code, data] = await this.openFolder(backend, folder);
      if (error) Object.assign(result, { error, code, data });
    }
    this.areFoldersOpen = true;
    return result;
  }

  private async openFolder(backend: FileBackend, { name, onStart }: StartFolder) {
    logger.log(`start create ${name} folder`);
    const answer = await fileAnswer<PhoneEntry>((done) => backend.createFolder(this.resolve(name), done));
    logger.log(`folder ${name} is created`);
    this.runGuarded(() => onStart?.(...answer));
    return answer;
  }

  private stopFolders(): void {
    this.areFoldersOpen = false;
    for (const { onStop } of this.folders) this.runGuarded(() => onStop?.());
  }

  /** Logs a failure of one store's callback, so that the other stores still get their folders. */
  private runGuarded(call: () => void): void {
    try {
      call();
    } catch (failure) {
      logger.error('the user of a start folder has failed', failure);
    }
  }

  /** Queues an operation, or fails at once if the storage is disabled or not initialised. */
  private put<Result>(
    callback: FileCallback<Result> | undefined,
    run: (backend: FileBackend, done: FileCallback<Result>, next: () => void) => void | Promise<void>,
  ): void {
    const obstacle = this.obstacle();
    if (obstacle) return callback?.(true, obstacle);
    this.queue.putToQueue<Result>((done, next) => {
      const lateObstacle = this.obstacle();
      if (lateObstacle) done(true, lateObstacle);
      else return run(this.backend!, done, next);
    }, callback);
  }

  private obstacle(): number {
    if (!this.isEnabled) return FileCodes.NOT_WORKING;
    return this.backend && platform.isNative ? FileCodes.OK : FileCodes.NOT_INITED;
  }

  /** Prefixes the root folder, except to native addresses (which contain ":") and paths that already include it. */
  private resolve(path: StoredPath): string {
    const text = pathText(path);
    if (text.includes(':') || text === this.root || text.includes(`${this.root}/`)) return text;
    return text ? `${this.root}/${text}` : this.root;
  }
}

export const FileApi = new FileApiClass();
