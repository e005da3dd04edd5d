import type { PhoneEntry } from '~/kernel/bridge/PhoneBridge';
import { FileApi, type FileApiClass } from '~/kernel/device/files/FileApi';
import { fileAnswer } from '~/kernel/device/files/fileAnswer';
import { FileUtils } from '~/kernel/device/files/FileUtils';
import { StorageHelper } from '~/kernel/storage/StorageHelper';

const FOLDER = 'attachments';

type Files = Pick<
  FileApiClass,
  'addStartFolder' | 'download' | 'getFilePath' | 'getFolderEntries' | 'getHash' | 'moveTo' | 'remove'
>;

/** Copies of the server's files on the phone, one for each address. */
export class CacheAttachmentsClass {
  /** The names of the copies, so that lists need not ask the phone for each row. */
  private readonly names = new Set<string>();
  private readonly downloads = new Map<string, Promise<boolean>>();

  constructor(private readonly files: Files = FileApi) {}

  install(): void {
    this.files.addStartFolder(
      FOLDER,
      () => void this.readNames(),
      () => this.names.clear(),
    );
  }

  /** The name under which the file of an address is kept: the same in every run. */
  getStoreFileName(address: string): string {
    return this.files.getHash(StorageHelper.toStorageUrl(address));
  }

  getStoredPath(address: string): string {
    return `${FOLDER}/${this.getStoreFileName(address)}`;
  }

  getStoreFolder(path: string): string {
    return path.slice(0, -FileUtils.getFileName(path).length - 1);
  }

  /** The native address of the copy, whether it exists or not. */
  getFilePath(address: string): string {
    return this.files.getFilePath(this.getStoredPath(address));
  }

  has(address: string): boolean {
    return this.names.has(this.getStoreFileName(address));
  }

  /** Resolves to whether there is a copy now. */
  async download(address: string): Promise<boolean> {
    if (this.has(address)) return true;
    const name = this.getStoreFileName(address);
    const running = this.downloads.get(name) ?? this.fetch(address, name);
    this.downloads.set(name, running);
    return running;
  }

  /** Makes a file of the phone the copy of this address. */
  async take(path: string, address: string): Promise<void> {
    const target = this.getStoredPath(address);
    const name = FileUtils.getFileName(target);
    const source = this.files.getFilePath(path);
    const [error] = await fileAnswer((done) => this.files.moveTo(source, this.getStoreFolder(target), name, done));
    if (!error) this.names.add(name);
  }

  forget(address: string): void {
    if (!this.has(address)) return;
    this.names.delete(this.getStoreFileName(address));
    this.files.remove(this.getStoredPath(address));
  }

  private async fetch(address: string, name: string): Promise<boolean> {
    const download = { fromUrl: StorageHelper.toStorageUrl(address), toPath: this.getStoredPath(address) };
    const [error] = await fileAnswer((onComplete) => this.files.download({ ...download, onComplete }));
    this.downloads.delete(name);
    if (!error) this.names.add(name);
    return !error;
  }

  private async readNames(): Promise<void> {
    const [, , entries = []] = await fileAnswer<PhoneEntry[]>((done) => this.files.getFolderEntries(FOLDER, done));
    for (const { name } of entries) this.names.add(name);
  }
}

export const CacheAttachments = new CacheAttachmentsClass();
