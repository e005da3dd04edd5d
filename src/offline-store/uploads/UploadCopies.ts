import type { FileRecord, PhoneEntry } from '~/kernel/bridge/PhoneBridge';
import { download } from '~/kernel/downloads/download';
import { FileApi, type FileApiClass } from '~/kernel/device/files/FileApi';
import { fileAnswer } from '~/kernel/device/files/fileAnswer';
import type { FileCallback, StoredFile } from '~/kernel/device/files/FileBackend';
import { FileUtils } from '~/kernel/device/files/FileUtils';
import { PART } from '~/kernel/device/files/NativeFileBackend';
import { NativeFilePathConverter } from '~/kernel/device/files/NativeFilePathConverter';
import type { UploadCopy } from '~/vocabulary/events/UploaderEvents';

const FOLDER = 'uploads';
const KEPT_MS = 7 * 24 * 3_600_000;

type Files = Pick<
  FileApiClass,
  'addStartFolder' | 'copyTo' | 'getFilePath' | 'getFolderEntries' | 'getMeta' | 'isExist' | 'remove' | 'write'
>;

async function done<Result>(operation: (callback: FileCallback<Result>) => void): Promise<Result> {
  const [error, code, result] = await fileAnswer(operation);
  if (error) throw { code };
  return result!;
}

/** The phone's own copies of the files that wait to be sent, one file for each upload. */
export class UploadCopiesClass {
  constructor(
    private readonly files: Files = FileApi,
    private readonly load = (address: string): Promise<Blob> => download(address, 'blob'),
  ) {}

  install(): void {
    this.files.addStartFolder(FOLDER);
  }

  /** Keeps the extension, by which the phone knows how to open the file. */
  pathOf({ id, data }: Pick<UploadCopy, 'id' | 'data'>): string {
    const extension = FileUtils.getExtension(data.originalName ?? '');
    return data.uploadPhotoPath ?? `${FOLDER}/${data.newFileName ?? id}${extension && `.${extension}`}`;
  }

  async write(path: string, content: Blob): Promise<void> {
    await done((callback) => this.files.write(path, content, callback));
  }

  /** Copies a file of the phone and returns its media type. */
  async take(source: string, path: string): Promise<string> {
    const name = FileUtils.getFileName(path);
    const { nativeUrl } = await done<PhoneEntry>((callback) => this.files.copyTo(source, FOLDER, name, callback));
    return (await done<StoredFile>((callback) => this.files.getMeta(nativeUrl, callback))).type;
  }

  /** Reads a file of the phone, such as a photo of its camera. */
  readSource(address: string): Promise<Blob> {
    return this.load(NativeFilePathConverter.convert(address));
  }

  async has(path: string): Promise<boolean> {
    return Boolean(await done<unknown>((callback) => this.files.isExist(path, callback)));
  }

  /** Rejects with the code of a missing file if there is none. */
  async read(path: string, type = ''): Promise<Blob> {
    const address = this.files.getFilePath(path);
    await done((callback) => this.files.getMeta(address, callback));
    // `FileApi.read` would decode the bytes of a text file.
    const content = await this.load(NativeFilePathConverter.convert(address));
    return new Blob([content], { type });
  }

  /** Also removes what an interrupted write has left. */
  async remove(path: string): Promise<void> {
    for (const each of [path, path + PART]) if (await this.findRecord(each)) this.files.remove(each);
  }

  /** Bytes; nothing if there is no copy. */
  async sizeOf(path: string): Promise<number | undefined> {
    return (await this.findRecord(path))?.size;
  }

  /** Keeps a copy for a while that no stored list names: it may be all that is left of a photo. */
  async removeOld(path: string): Promise<void> {
    const record = await this.findRecord(path);
    if (record && Date.now() - record.lastModified > KEPT_MS) await this.remove(path);
  }

  /** The paths of all copies; undefined if they cannot be read. */
  async list(): Promise<ReadonlySet<string> | undefined> {
    const [error, , entries = []] = await fileAnswer<PhoneEntry[]>((callback) =>
      this.files.getFolderEntries(FOLDER, callback),
    );
    return error ? undefined : new Set(entries.map(({ name }) => `${FOLDER}/${name}`));
  }

  private async findRecord(path: string): Promise<FileRecord | undefined> {
    const [, , record] = await fileAnswer<FileRecord | false>((callback) => this.files.isExist(path, callback));
    return record || undefined;
  }
}

export const UploadCopies = new UploadCopiesClass();
