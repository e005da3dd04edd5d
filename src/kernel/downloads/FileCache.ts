import type { TransferProgress } from '../bridge/PhoneBridge';
import type { FileCallback } from '../device/files/FileBackend';
import type { StoredPath } from '../device/files/FileApi';
import { makeLogger } from '../base/makeLogger';

/** Keeps copies of remote files on the device. */
export interface FileCacheModule {
  getCodes(): { readonly NOT_EXISTS: number; readonly UNKNOWN: number };
  getFile(address: string, done: FileCallback<string>): void;
  /** The file is on the device only once `done` was called without an error. */
  saveDataToFile(address: string, text: string, done?: FileCallback): void;
  getFilePath(address: StoredPath): string;
  isExist(address: StoredPath, done: FileCallback<unknown>): void;
  download(address: StoredPath, done: FileCallback<unknown>, onProgress?: TransferProgress): void;
  /** Calls back with the local address of the copy, downloading it first if necessary. */
  processUrlForStore(address: StoredPath, onProgress: TransferProgress, done: FileCallback<string>): void;
}

const logger = makeLogger('file-cache');

/**
 * A file cache whose implementation is set with `setMod`. Without one, nothing is stored and callbacks are never
 * called, so check `enable()` first.
 */
export class FileCache {
  private module: FileCacheModule | undefined;
  private isEnabled = false;
  private codes: Partial<ReturnType<FileCacheModule['getCodes']>> = {};

  setMod(module: FileCacheModule): void {
    this.module = module;
    this.codes = { ...module.getCodes() };
  }

  /** Whether files can be written, which does not depend on `enable`. */
  hasMod(): boolean {
    return Boolean(this.module);
  }

  /** Returns whether files can be read from the cache. With an argument, first turns reading on or off. */
  enable(isEnabled = this.isEnabled): boolean {
    this.isEnabled = isEnabled;
    const isUsable = isEnabled && Boolean(this.module);
    logger.log('cacheModule.enable.call=', isUsable);
    return isUsable;
  }

  getCodes(): Partial<ReturnType<FileCacheModule['getCodes']>> {
    return this.codes;
  }

  getFile(...args: Parameters<FileCacheModule['getFile']>): void {
    this.module?.getFile(...args);
  }

  saveDataToFile(...args: Parameters<FileCacheModule['saveDataToFile']>): void {
    this.module?.saveDataToFile(...args);
  }

  getFilePath(...args: Parameters<FileCacheModule['getFilePath']>): string | undefined {
    return this.module?.getFilePath(...args);
  }

  isExist(...args: Parameters<FileCacheModule['isExist']>): void {
    this.module?.isExist(...args);
  }

  download(...args: Parameters<FileCacheModule['download']>): void {
    this.module?.download(...args);
  }

  processUrlForStore(...args: Parameters<FileCacheModule['processUrlForStore']>): void {
    this.module?.processUrlForStore(...args);
  }
}
