import type { FileRecord, PhoneEntry, PhoneTransfer, TransferProgress } from '../../bridge/PhoneBridge';

/** The callback of a file operation. A failure has a code from `FileCodes` and no result. */
export type FileCallback<Result = unknown> = (error: boolean, code: number, result?: Result, exists?: boolean) => void;

export type StoredFile = FileRecord & { nativeUrl: string };

export interface FileDownload {
  fromUrl: string;
  toPath: string;
  onProgress?: TransferProgress;
  onComplete?: FileCallback<PhoneEntry>;
}

export interface FileUpload {
  headers?: Readonly<Record<string, string>>;
  mimeType?: string;
  httpMethod?: string;
  /** How many times a failed transfer is retried. */
  resend?: number;
  /** False for a path that is a native address already. */
  correctPath?: boolean;
  /** False for a path outside the app's root folder. */
  useAppFolder?: boolean;
  onProgress?: (total: number, loaded: number) => void;
  /** Replaced, once the upload has begun, by a function that aborts it and calls the caller's original `onAbort`. */
  onAbort?: () => void;
  started?: boolean;
  aborted?: boolean;
}

/** Carries out the operations of `FileApi`. Paths are relative to the app's private folder, or native addresses. */
export interface FileBackend {
  /** Called after the start folders have been created. The start finishes when it calls back. */
  onApiStart(callback: () => void): void;

  read(path: string, callback: FileCallback<string>): void;
  isExist(path: string, callback: FileCallback<FileRecord | false>): void;
  write(path: string, data: BlobPart, callback: FileCallback): void;
  remove(path: string, callback: FileCallback): void;
  copyTo(source: string, folder: string, name: string, callback: FileCallback<PhoneEntry>): void;
  moveTo(source: string, folder: string, name: string, callback: FileCallback<PhoneEntry>): void;
  getMeta(file: string | PhoneEntry, callback: FileCallback<StoredFile>): void;

  createFolder(path: string, callback: FileCallback<PhoneEntry>): void;
  getFolder(path: string, callback: FileCallback<PhoneEntry>): void;
  isFolderExist(path: string, callback: FileCallback<PhoneEntry | false>): void;
  getFolderEntries(path: string, callback: FileCallback<PhoneEntry[]>): void;
  removeFolder(path: string, callback: FileCallback): void;
  copyFolder(from: string, to: string, callback: FileCallback<PhoneEntry>): void;
  moveFolder(from: string, to: string, callback: FileCallback<PhoneEntry>): void;

  download(download: FileDownload): PhoneTransfer<PhoneEntry> | undefined;
  upload(serverUrl: string, path: string, options: FileUpload, callback: FileCallback<{ response: string }>): void;

  getFilePath(path: string): string;
  getRootPath(): string;
  getAppStorageDir(): string;
}
