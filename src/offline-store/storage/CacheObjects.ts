import { AppConfig } from '~/kernel/config/AppConfig';
import { FileApi, type FileApiClass } from '~/kernel/device/FileApi';
import { fileAnswer } from '~/kernel/device/fileAnswer';
import { BigDataStorageClass } from './BigDataStorage';
import type { SnapshotStore } from './SnapshotStore';
import { StorageFailure } from './StorageFailure';

const FOLDER = 'objects';

const pathOf = (name: string, folder: string) => `${FOLDER}/${folder}.${name}.json`;

/** The store for whole lists and single records on a phone. */
export class CacheObjectsClass implements SnapshotStore {
  private readonly data: BigDataStorageClass;

  constructor(
    private readonly files: Pick<
      FileApiClass,
      'read' | 'write' | 'remove' | 'isExist' | 'createFolder' | 'enable'
    > = FileApi,
    private readonly isOffline = () => Boolean(AppConfig.features.offline),
  ) {
    this.data = new BigDataStorageClass(files);
  }

  isEnable(): boolean {
    return this.isOffline() && this.files.enable();
  }

  async read(name: string, folder: string): Promise<unknown> {
    const path = pathOf(name, folder);
    const [, code, file] = await fileAnswer((done) => this.files.isExist(path, done));
    if (!file) throw new StorageFailure(`${path} is not stored`, code);
    return this.data.readData(path);
  }

  async write(name: string, folder: string, value: unknown, itemsPerFile?: number): Promise<void> {
    // A purge removes the folder.
    await fileAnswer((done) => this.files.createFolder(FOLDER, done));
    await this.data.writeData(pathOf(name, folder), value, itemsPerFile);
  }

  async remove(name: string, folder: string): Promise<void> {
    const path = pathOf(name, folder);
    const [, , file] = await fileAnswer((done) => this.files.isExist(path, done));
    if (file) await this.data.removeData(path);
  }
}

export const CacheObjects = new CacheObjectsClass();
