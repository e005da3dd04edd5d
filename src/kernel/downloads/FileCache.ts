import type { TransferProgress } from '../bridge/PhoneBridge';
import type { FileCallback } from '../device/FileBackend';
import type { StoredPath } from '../device/FileApi';
import { makeLogger } from '../base/makeLogger';

/** Keeps copies of remote files on the device. */
export interface FileCacheModule {
  getCodes(): { readonly NOT_EXISTS: number; readonly UNKNOWN: number };
  getFile(address: string, done: FileCallback<string>): void;
  saveDataToFile(address: string, text: string): void;
  getFilePath(address: StoredPath): string;
  isExist(address: StoredPath, done: FileCallback<unknown>): void;
  download(address: StoredPath, done: FileCallback<unknown>, onProgress?: TransferProgress): void;
  /** Gives the local address of the copy, which is made first if need be. */
  processUrlForStore(address: StoredPath, onProgress: TransferProgress, done: FileCallback<string>): void;
}

const logger = makeLogger('file-cache');

/** The place of a file cache. Without a module nothing is kept, and callbacks stay silent: ask `enable` first. */
export class FileCache {
  private module: FileCacheModule | undefined;
  private isEnabled = false;
  private codes: Partial<ReturnType<FileCacheModule['getCodes']>> = {};

  setMod(module: FileCacheModule): void {
    this.module = module;
    this.codes = { ...module.getCodes() };
  }

  /** Whether files are written: that doesn't depend on the switch. */
  hasMod(): boolean {
    return Boolean(this.module);
  }

  /** Says whether files can be read from it, after setting the switch when one is given. */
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
