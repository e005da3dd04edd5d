import { AppConfig } from '~/kernel/config/AppConfig';
import { FileApi, type FileApiClass } from '~/kernel/device/files/FileApi';
import { fileAnswer } from '~/kernel/device/files/fileAnswer';
import { BigDataStorageClass } from './BigDataStorage';
import type { SnapshotStore } from './SnapshotStore';
import { StorageFailure } from './StorageFailure';

type Files = Pick<FileApiClass, 'read' | 'write' | 'remove' | 'isExist' | 'createFolder' | 'enable'>;

/** Keeps values as files in one folder of the phone. */
export class CacheObjectsClass implements SnapshotStore {
  private readonly data: BigDataStorageClass;

  constructor(
    private readonly root = 'objects',
    private readonly fileNameOf = (name: string, folder: string) => `${folder}.${name}`,
    private readonly files: Files = FileApi,
  ) {
    this.data = new BigDataStorageClass(files);
  }

  isEnable(): boolean {
    return Boolean(AppConfig.features.offline) && this.files.enable();
  }

  async read(name: string, folder: string): Promise<unknown> {
    const path = this.pathOf(name, folder);
    const [, code, file] = await fileAnswer((done) => this.files.isExist(path, done));
    if (!file) throw new StorageFailure(`${path} is not stored`, code);
    return this.data.readData(path);
  }

  async write(name: string, folder: string, value: unknown, itemsPerFile?: number): Promise<void> {
    // A purge removes the folder.
    await fileAnswer((done) => this.files.createFolder(this.root, done));
    await this.data.writeData(this.pathOf(name, folder), value, itemsPerFile);
  }

  async remove(name: string, folder: string): Promise<void> {
    const path = this.pathOf(name, folder);
    const [, , file] = await fileAnswer((done) => this.files.isExist(path, done));
    if (file) await this.data.removeData(path);
  }

  private pathOf(name: string, folder: string): string {
    return `${this.root}/${this.fileNameOf(name, folder)}.text`;
  }
}

export const CacheObjects = new CacheObjectsClass();
