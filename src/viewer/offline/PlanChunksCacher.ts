import type { PhoneEntry, TransferProgress } from '~/kernel/bridge/PhoneBridge';
import { AppConfig } from '~/kernel/config/AppConfig';
import { UseConfig } from '~/kernel/config/UseConfig';
import { FileApi, type FileApiClass, type StoredPath } from '~/kernel/device/files/FileApi';
import type { FileCallback } from '~/kernel/device/files/FileBackend';
import { FileCodes } from '~/kernel/device/files/FileCodes';
import { fileAnswer } from '~/kernel/device/files/fileAnswer';
import { FenpointFileCache } from '~/kernel/downloads/FenpointFileCache';
import type { FileCache, FileCacheModule } from '~/kernel/downloads/FileCache';
import { notify } from '~/kernel/ports/notify';
import { StorageHelper } from '~/kernel/storage/StorageHelper';
import { StringPathHelper } from '~/kernel/storage/StringPathHelper';

const FOLDER = 'plans';

const relative = (address: StoredPath) =>
  (typeof address === 'string' ? new StringPathHelper(address) : address).getRelative();

/** The list of a sheet's files is kept like one of them. */
const listOf = (sheetUrl: string) => `${sheetUrl}/files-on-device.json`;

/** Keeps the files of converted sheets on the phone, each under the hash of its address. */
export class PlanChunksCacherClass implements FileCacheModule {
  private hasFolder = false;

  constructor(
    private readonly files: FileApiClass = FileApi,
    private readonly cache: FileCache = FenpointFileCache,
  ) {}

  /** Lets the plan engine read its files here, for as long as there is a folder for them. */
  install(): void {
    const update = () => this.cache.enable(this.hasFolder && Boolean(AppConfig.features.offline));
    this.files.addStartFolder(
      FOLDER,
      (error) => {
        if (error) return notify('error', 'plan-chunks.cannot-create-folder');
        this.hasFolder = true;
        this.cache.setMod(this);
        update();
      },
      () => {
        this.hasFolder = false;
        update();
      },
    );
    UseConfig.on(update);
  }

  getCodes(): { NOT_EXISTS: number; UNKNOWN: number } {
    return { NOT_EXISTS: FileCodes.NOT_FOUND_ERR, UNKNOWN: FileCodes.UNKNOWN };
  }

  saveDataToFile(address: string, text: string, done?: FileCallback): void {
    this.files.write(this.textPathOf(address), text, done);
  }

  getFile(address: string, done: FileCallback<string>): void {
    const path = this.textPathOf(address);
    // The phone logs a failed read as an error, but here a missing file is usual.
    this.files.isExist(path, (error, code, file) => {
      if (file) this.files.read(path, done);
      else done(true, error ? code : FileCodes.NOT_FOUND_ERR);
    });
  }

  getFilePath(address: StoredPath): string {
    return this.files.getFilePath(this.pathOf(address));
  }

  isExist(address: StoredPath, done: FileCallback<unknown>): void {
    this.files.isExist(this.pathOf(address), done);
  }

  download(address: StoredPath, onComplete: FileCallback<unknown>, onProgress?: TransferProgress): void {
    const fromUrl = typeof address === 'string' ? address : StorageHelper.toStorageUrl(address.getRelative());
    this.files.download({ fromUrl, toPath: this.pathOf(address), onComplete, onProgress });
  }

  processUrlForStore(address: StoredPath, onProgress: TransferProgress, done: FileCallback<string>): void {
    const url = typeof address === 'string' ? address : StorageHelper.toStorageUrl(address.getRelative());
    this.files.processUrlForStore(
      url,
      {
        isExist: (path, callback) => this.isExist(path, callback),
        getFilePath: (path) => this.getFilePath(path),
        download: (path, callback) => this.download(path, callback, onProgress),
      },
      done,
    );
  }

  /** The names tell nothing about the sheet, so without this list `removeSheet` would find nothing. */
  saveFileList(sheetUrl: string, paths: readonly string[], done?: FileCallback): void {
    this.saveDataToFile(listOf(sheetUrl), JSON.stringify(paths), done);
  }

  /** Removes the list last, so that an interrupted removal can be repeated. */
  async removeSheet(sheetUrl: string): Promise<void> {
    const list = listOf(sheetUrl);
    const [, , text] = await fileAnswer<string>((done) => this.getFile(list, done));
    if (!text) return;
    for (const path of [...(JSON.parse(text) as string[]), this.textPathOf(list)]) {
      await fileAnswer((done) => this.files.remove(path, done));
    }
  }

  /** Removes the drawings that earlier versions of the app stored under other names. */
  async removeEarlier(): Promise<void> {
    const [, , entries = []] = await fileAnswer<PhoneEntry[]>((done) => this.files.getFolderEntries(FOLDER, done));
    for (const { name } of entries) {
      if (name.endsWith('.json')) await fileAnswer((done) => this.files.remove(`${FOLDER}/${name}`, done));
    }
  }

  /** As plain text, a drawing takes half the space and the time. */
  textPathOf(address: string): string {
    return `${this.pathOf(address)}.text`;
  }

  pathOf(address: StoredPath): string {
    return `${FOLDER}/${this.files.getHash(relative(address))}`;
  }
}

export const PlanChunksCacher = new PlanChunksCacherClass();
