import { FileApiEvents } from '~/vocabulary/events/FileApiEvents';
import { Broadcast } from '../base/Broadcast';
import { makeLogger } from '../base/makeLogger';
import { platform } from '../base/platform';
import { Suspend } from '../base/Suspend';
import type { FileRecord, PhoneEntry, TransferProgress } from '../bridge/PhoneBridge';
import { AppConfig } from '../config/AppConfig';
import { UseConfig } from '../config/UseConfig';
import { app } from '../start/app';
import { sha512 } from '../text/sha512';
import { latestOnly } from '../values/latestOnly';
import { DeviceBridge } from './DeviceBridge';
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

/** A path, or an object of the older store that stands for one. */
export type StoredPath = string | { getRelative(): string };

export interface FileWrite {
  path: StoredPath;
  data: BlobPart;
  onComplete?: FileCallback;
  /** Writes at once, past the queue. */
  force?: boolean;
}

/** How a start of the storage ended: the last folder that could not be made gives `error`, `code` and `data`. */
export interface FilesReady {
  ready: boolean;
  error: boolean;
  code: number;
  data: unknown;
}

/** Decides where the files of remote addresses lie. */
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
 * The app's files on the phone, all below one root folder. Operations run one after another in the order asked; each ends
 * with (error, code, result). In a browser there is no file storage.
 */
export class FileApiClass {
  private root = '';
  private isEnabled = false;
  private backend: FileBackend | undefined;
  private ready = NOT_READY;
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
      // The change is complete only when the files of the other organisation are at hand.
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

  /** Reads the switch, or sets it. */
  enable(isEnabled = this.isEnabled): boolean {
    this.isEnabled = isEnabled;
    return isEnabled;
  }

  /**
   * Calls back when the storage has started, and again after each later start. In a browser at once, with `error` set and
   * `ready` not.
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

  /** Registers a folder that is made at each start, and anew after a purge. */
  addStartFolder(name: string, onStart?: FileCallback<PhoneEntry>, onStop?: () => void): void {
    this.folders.push({ name, onStart, onStop });
  }

  getStartFolders(): string[] {
    return this.folders.map(({ name }) => name);
  }

  /** Text files give their text, others a data URL. */
  read(path: StoredPath, callback?: FileCallback<string>): void {
    const file = this.resolve(path);
    this.put(callback, (backend, done) => backend.read(file, done));
  }

  /** A missing file is no failure: (false, 1, false). */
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

  /** The source is not looked for below the root folder. */
  copyTo(source: string, folder: StoredPath, name: string, callback?: FileCallback<PhoneEntry>): void {
    const target = this.resolve(folder);
    this.put(callback, (backend, done) => backend.copyTo(source, target, name, done));
  }

  /** As `copyTo`; the target is a folder and a name, or one path. */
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

  /** The path is not looked for below the root folder. */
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

  /** Removes a folder with all that it holds. */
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

  /** Removes everything below the root folder and makes the start folders anew, before any operation asked later. */
  cleanStartFolders(callback?: FileCallback): void {
    this.put(callback, async (backend, done) => {
      this.stopFolders();
      const removal = await fileAnswer((removed) => backend.removeFolder(this.root, removed));
      // Also after a failure: without their folders the stores would keep nothing until the next start.
      const { error, code, data } = await this.openFolders(backend);
      if (removal[0]) done(...removal);
      else done(error, code, data);
    });
  }

  /** Gives the local address of a remote file that the page can show, fetching the file through its store if need be. */
  processUrlForStore(address: string, store: UrlStore, callback?: FileCallback<string>): void {
    this.put<string>(callback, (_backend, done, next) => {
      next();
      const short = `${address.slice(0, 25)}...${address.slice(-25)}`;
      logger.log(`processUrlForStore: ${short}`);
      // Converted late: some phones have an address only for files that exist.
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

  /** Any of the operations above as a deferred. */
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
    // The start of the app waits for this one, which therefore ends in any case, also without storage.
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
    for (const { name, onStart } of this.folders) {
      logger.log(`start create ${name} folder`);
      const [error, code, data] = await fileAnswer<PhoneEntry>((done) =>
        backend.createFolder(this.resolve(name), done),
      );
      logger.log(`folder ${name} is created`);
      if (error) Object.assign(result, { error, code, data });
      this.tell(() => onStart?.(error, code, data));
    }
    return result;
  }

  private stopFolders(): void {
    for (const { onStop } of this.folders) this.tell(() => onStop?.());
  }

  /** One store that fails must not keep the others from their folders. */
  private tell(call: () => void): void {
    try {
      call();
    } catch (failure) {
      logger.error('the user of a start folder has failed', failure);
    }
  }

  /** Puts an operation into the queue, or answers at once when nothing could carry it out. */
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

  /** Native addresses, told by their ":", and paths with the root folder in them stay as they are. */
  private resolve(path: StoredPath): string {
    const text = pathText(path);
    if (text.includes(':') || text === this.root || text.includes(`${this.root}/`)) return text;
    return text ? `${this.root}/${text}` : this.root;
  }
}

export const FileApi = new FileApiClass();
