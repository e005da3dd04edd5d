import { makeLogger } from '../../base/makeLogger';
import type {
  FileRecord,
  PhoneBridge,
  PhoneEntry,
  PhoneFiles,
  PhoneTransfer,
  PhoneTransfers,
} from '../../bridge/PhoneBridge';
import { isForeignPage } from '../../text/isForeignPage';
import type { FileBackend, FileCallback, FileDownload, FileUpload, StoredFile } from './FileBackend';
import { FileCodes } from './FileCodes';
import { FileUtils } from './FileUtils';

/** The suffix of a file that is still being written, or whose writing was interrupted. Folder listings leave it out. */
export const PART = '.part';

const logger = makeLogger('native-file-backend');

/** Earlier versions stored these files escaped, so they still are. */
const isEscaped = (path: string) => /^(json|txt)/.test(FileUtils.getExtension(path));
/** Plain text, for large files: escaping makes them several times as large. */
const isPlain = (path: string) => FileUtils.getExtension(path) === 'text';
/** Never pages of text, unlike an ".xls", which some programs write as one. */
const BINARY = ['png', 'jpg', 'jpeg', 'gif', 'bmp', 'tiff', 'pdf', 'docx', 'xlsx', 'xps', 'dwg', 'dwf', 'mp3', 'mp4'];
const LARGEST_PAGE_BYTES = 100_000;
/** The phone's own code for it. */
const LOST_CONNECTION = 3;
const codeOf = (failure: unknown): number => (failure as { code?: number } | undefined)?.code || FileCodes.UNKNOWN;

function splitPath(path: string): [folder: string, name: string] {
  const folder = path.slice(0, Math.max(path.lastIndexOf('/'), 0));
  return [folder, FileUtils.getFileName(path)];
}

function encodeText(text: string): string {
  try {
    return encodeURI(text);
  } catch (failure) {
    logger.error('encodeURI', failure);
    return text;
  }
}

function decodeText(text: string): string {
  try {
    return decodeURI(text);
  } catch (failure) {
    logger.error('decodeURI', failure);
    return text;
  }
}

/** A Wi-Fi sends its login page in place of any file. Kept on the phone, it would hide the photo or the plan. */
async function refusePage(files: PhoneFiles, path: string): Promise<void> {
  const { size } = await files.getRecord(path);
  if (size > LARGEST_PAGE_BYTES) return;
  // A phone may refuse to read a picture as text.
  const text = await files.readText(path).catch(() => '');
  if (isForeignPage(text)) throw { code: LOST_CONNECTION };
}

/** Encodes a whole address, without encoding its existing escapes again. */
const encodeAddress = (address: string) => encodeText(address).replace(/%25(?=[\da-f]{2})/gi, '%');

/** File operations over the phone's own files and transfers. */
export class NativeFileBackend implements FileBackend {
  private hasStarted = false;
  /** The `.part` files that are being written. */
  private readonly parts = new Set<string>();

  constructor(
    private readonly phone: PhoneBridge,
    /** Called once, at the end of the first start. */
    private readonly moveEarlierFiles: (callback: () => void) => void = (callback) => callback(),
  ) {}

  onApiStart(callback: () => void): void {
    if (this.hasStarted) return callback();
    this.hasStarted = true;
    this.moveEarlierFiles(callback);
  }

  read(path: string, callback: FileCallback<string>): void {
    this.run('read', path, callback, async (files) => {
      const address = this.getFilePath(path);
      if (isPlain(path)) return files.readText(address);
      return isEscaped(path) ? decodeText(await files.readText(address)) : files.readDataUrl(address);
    });
  }

  /** Bytes are stored as they are, whatever the file's name. */
  write(path: string, data: BlobPart, callback: FileCallback): void {
    const content = typeof data === 'string' && isEscaped(path) ? encodeText(data) : data;
    this.run('write', path, callback, (files) => this.replace(files, path, (part) => files.write(part, content)));
  }

  remove(path: string, callback: FileCallback): void {
    this.run('remove', path, callback, async (files) => {
      const file = await files.getFile(this.getFilePath(path));
      await files.remove(file.nativeUrl);
    });
  }

  isExist(path: string, callback: FileCallback<FileRecord | false>): void {
    this.find(path, callback, (files, address) => files.getRecord(address));
  }

  getMeta(file: string | PhoneEntry, callback: FileCallback<StoredFile>): void {
    const address = typeof file === 'string' ? this.getFilePath(file) : file.nativeUrl;
    this.run('getMeta', address, callback, async (files) => {
      const { nativeUrl } = await files.getFile(address);
      return { ...(await files.getRecord(nativeUrl)), nativeUrl };
    });
  }

  copyTo(source: string, folder: string, name: string, callback: FileCallback<PhoneEntry>): void {
    this.transferFile('copy', source, folder, name, callback);
  }

  moveTo(source: string, folder: string, name: string, callback: FileCallback<PhoneEntry>): void {
    this.transferFile('move', source, folder, name, callback);
  }

  createFolder(path: string, callback: FileCallback<PhoneEntry>): void {
    const report: typeof callback = (error, code, folder) => {
      logger.log(` ++ create folder: ${error ? 'fail' : 'done'} = ${path}`);
      callback(error, code, folder);
    };
    this.run('folder', path, report, (files) => this.makeFolder(files, path));
  }

  getFolder(path: string, callback: FileCallback<PhoneEntry>): void {
    this.run('getFolder', path, callback, (files) => files.getFolder(this.getFilePath(path)));
  }

  isFolderExist(path: string, callback: FileCallback<PhoneEntry | false>): void {
    this.find(path, callback, (files, address) => files.getFolder(address));
  }

  getFolderEntries(path: string, callback: FileCallback<PhoneEntry[]>): void {
    this.run('getFolderEntries', path, callback, async (files) => {
      const { nativeUrl } = await this.makeFolder(files, path);
      return (await files.list(nativeUrl)).filter(({ name }) => !name.endsWith(PART));
    });
  }

  removeFolder(path: string, callback: FileCallback): void {
    this.run('folder', path, callback, async (files) => {
      const { nativeUrl } = await this.makeFolder(files, path);
      await files.remove(nativeUrl);
    });
  }

  copyFolder(from: string, to: string, callback: FileCallback<PhoneEntry>): void {
    this.transferFolder('copy', from, to, callback);
  }

  moveFolder(from: string, to: string, callback: FileCallback<PhoneEntry>): void {
    this.transferFolder('move', from, to, callback);
  }

  download({
    fromUrl,
    toPath,
    onProgress,
    onComplete = () => {},
  }: FileDownload): PhoneTransfer<PhoneEntry> | undefined {
    const address = FileUtils.getEncodedPath(fromUrl);
    logger.log(`download ${address}`);
    let transfer: PhoneTransfer<PhoneEntry> | undefined;
    this.run('download', toPath, onComplete, (files, transfers) =>
      this.replace(files, toPath, async (part) => {
        transfer = transfers.download(address, part, onProgress);
        await transfer.result;
        if (BINARY.includes(FileUtils.getExtension(fromUrl))) await refusePage(files, part);
      }),
    );
    return transfer;
  }

  upload(serverUrl: string, path: string, options: FileUpload, callback: FileCallback<{ response: string }>): void {
    if (options.aborted) return;
    options.started = true;
    const { correctPath, mimeType, headers, httpMethod, onAbort, onProgress } = options;
    const source = correctPath === false ? path : this.getFilePath(path);
    let transfer: PhoneTransfer<{ response: string }> | undefined;
    options.onAbort = () => {
      logger.log('upload aborted');
      options.aborted = true;
      transfer?.abort();
      onAbort?.();
    };
    this.run('upload', path, callback, async (_files, transfers) => {
      for (;;) {
        transfer = transfers.upload(source, encodeAddress(serverUrl), {
          fileKey: 'file',
          fileName: FileUtils.getFileName(path),
          mimeType,
          headers,
          httpMethod,
          onProgress: ({ loaded, total }) => (total === undefined ? onProgress?.(0, 1) : onProgress?.(total, loaded)),
        });
        try {
          const answer = await transfer.result;
          logger.log('upload done');
          return answer;
        } catch (failure) {
          logger.log('upload fail');
          const canResend =
            codeOf(failure) !== FileCodes.NOT_FOUND_ERR && !options.aborted && (options.resend ?? 0) > 0;
          if (!canResend) throw failure;
          options.resend!--;
        }
      }
    });
  }

  /** Returns a native address unchanged. Returns '' for a path with "..": names come from outside, too. */
  getFilePath(path: string): string {
    if (path.split('/').includes('..')) return '';
    return path.includes(':') ? path : this.getRootPath() + path;
  }

  getRootPath(): string {
    return this.phone.files?.dataFolder ?? '';
  }

  getAppStorageDir(): string {
    return this.phone.files?.storageFolder ?? '';
  }

  private makeFolder(files: PhoneFiles, path: string): Promise<PhoneEntry> {
    return files.getFolder(this.getFilePath(path), { create: true });
  }

  /**
   * Writes a temporary file and moves it into place, so that the old content survives if the app is stopped halfway.
   */
  private async replace(files: PhoneFiles, path: string, fill: (part: string) => Promise<void>): Promise<PhoneEntry> {
    const address = this.getFilePath(path);
    // Reuses the same name if possible, so that a leftover of an interrupted write is overwritten.
    let part = address + PART;
    while (this.parts.has(part)) part += PART;
    this.parts.add(part);
    try {
      await fill(part);
      return await files.move(part, ...splitPath(address));
    } catch (failure) {
      await files.remove(part).catch(() => {});
      throw failure;
    } finally {
      this.parts.delete(part);
    }
  }

  private transferFile(
    way: 'copy' | 'move',
    source: string,
    folder: string,
    name: string,
    callback: FileCallback<PhoneEntry>,
  ): void {
    this.run(`${way}To.resolvePath`, source, callback, async (files, _transfers, enter) => {
      const file = await files.getFile(this.getFilePath(source));
      enter(`${way}To.getFolder`);
      const { nativeUrl } = await this.makeFolder(files, folder);
      enter(`${way}To.copying`);
      if (way === 'move') return files.move(file.nativeUrl, nativeUrl, name);
      return this.replace(files, `${folder}/${name}`, async (part) => {
        await files.copy(file.nativeUrl, ...splitPath(part));
      });
    });
  }

  private transferFolder(way: 'copy' | 'move', from: string, to: string, callback: FileCallback<PhoneEntry>): void {
    const [parentPath, name] = splitPath(to);
    this.run('doFolderToFolder.getDirectoryEntry:oldPath', from, callback, async (files, _transfers, enter) => {
      const folder = await this.makeFolder(files, from);
      enter('doFolderToFolder.getDirectoryEntry:parentPath');
      const parent = await this.makeFolder(files, parentPath);
      enter(`doFolderToFolder.${way}To`);
      return files[way](folder.nativeUrl, parent.nativeUrl, name);
    });
  }

  /** Looks up something that may be missing, which is reported as false and not as an error. */
  private find<Found>(
    path: string,
    callback: FileCallback<Found | false>,
    look: (files: PhoneFiles, address: string) => Promise<Found>,
  ): void {
    const { files } = this.phone;
    if (!files) return callback(true, FileCodes.UNKNOWN, false);
    look(files, this.getFilePath(path)).then(
      (found) => callback(false, FileCodes.OK, found, true),
      (failure: unknown) => {
        const code = codeOf(failure);
        const isMissing = code === FileCodes.NOT_FOUND_ERR;
        if (!isMissing) logger.error('onFail', path, 'isExist', failure);
        callback(!isMissing, code, false);
      },
    );
  }

  /** `place` names the step in the log of a failure. Work with several steps calls `enter` to update it. */
  private run<Result>(
    place: string,
    path: string,
    callback: FileCallback<Result>,
    work: (files: PhoneFiles, transfers: PhoneTransfers, enter: (place: string) => void) => Promise<Result>,
  ): void {
    const { files, transfers } = this.phone;
    if (!files || !transfers) return callback(true, FileCodes.UNKNOWN);
    work(files, transfers, (next) => (place = next)).then(
      (result) => callback(false, FileCodes.OK, result),
      (failure: unknown) => {
        logger.error('onFail', path, place, failure);
        callback(true, codeOf(failure));
      },
    );
  }
}
