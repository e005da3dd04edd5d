/** Reports the progress of a transfer, in bytes. Some servers don't send the total. */
export type TransferProgress = (progress: { loaded: number; total?: number }) => void;

export type PhoneEvent = 'ready' | 'pause' | 'resume' | 'menubutton' | 'searchbutton';

/**
 * The API of the phone's shell: a global object that exists before the app's modules run. Plugins that a phone may lack
 * are optional.
 */
export interface PhoneBridge {
  /** A `ready` listener that is added after the event is still called. */
  on(event: PhoneEvent, listener: (event: Event) => void): void;
  /** Describes the phone; complete once it is ready. */
  readonly device?: Readonly<Record<string, unknown>>;
  /** The address under which the web view shows a stored file. Missing where the web view shows native addresses. */
  toPageAddress?(nativeUrl: string): string;

  readonly files?: PhoneFiles;
  readonly transfers?: PhoneTransfers;
  readonly realmDatabase?: PhoneDatabase;
  readonly dialogs?: PhoneDialogs;
  readonly camera?: PhoneCamera;
  readonly inAppBrowser?: PhoneInAppBrowser;
  /** Opens a stored file in the app that the phone has for its media type. */
  readonly fileOpener?: { open(nativeUrl: string, type: string): Promise<void> };
  readonly keyboard?: {
    close(): void;
    /** When on, the keyboard shrinks the page instead of covering it, and the page does not scroll as a whole. */
    shrinkPage?(isOn: boolean): void;
  };
  readonly splashScreen?: { hide(): void };
  readonly statusBar?: PhoneStatusBar;
  /** Web links that the phone hands to the app. */
  readonly universalLinks?: { subscribe(listener: (link: { url: string }) => void): void };
  readonly push?: PhonePush;
  /** Calls an action of a native plugin by name. */
  exec?(
    onSuccess: (answer: unknown) => void,
    onFailure: (answer: unknown) => void,
    service: string,
    action: string,
    args: readonly unknown[],
  ): void;
  exitApp?(): void;
}

/** A notice of the push service. */
export interface PushNotice {
  /** The notice came while the app was in the foreground. */
  isActive: boolean;
  /** Whatever the server has added to the notice. */
  additionalData?: unknown;
}

export interface PhonePush {
  /** `onNotice` is called for notices that come while the app runs, and for those that the user opens. */
  init(
    options: { appId: string; android: string; askPermission: boolean; showsInForeground: boolean },
    onNotice: (notice: PushNotice) => void,
  ): void;
  /** The server finds a user's phones by these tags. */
  sendTags(tags: Readonly<Record<string, string>>): void;
  register(): void;
  setSubscription(isOn: boolean): void;
}

export interface PhoneEntry {
  readonly name: string;
  readonly isFile: boolean;
  /** Ends with "/" for a folder. */
  readonly nativeUrl: string;
}

export interface FileRecord {
  name: string;
  /** Media type. */
  type: string;
  size: number;
  lastModified: number;
}

/**
 * Files and folders by native address. Only the last segment of an address is created: its parent folder must exist.
 * Failures carry the codes 1 to 12 of `FileCodes`.
 */
export interface PhoneFiles {
  /** The app's private folder, for everything that it stores. */
  readonly dataFolder: string;
  /** The root of the app's own storage area. */
  readonly storageFolder: string;

  getFile(address: string): Promise<PhoneEntry>;
  getFolder(address: string, options?: { create?: boolean }): Promise<PhoneEntry>;
  list(folder: string): Promise<PhoneEntry[]>;
  /** Does not read the content: it is called for thousands of files at the start. */
  getRecord(file: string): Promise<FileRecord>;
  readText(file: string): Promise<string>;
  readDataUrl(file: string): Promise<string>;
  /** Makes a file or replaces its content. */
  write(file: string, content: BlobPart): Promise<void>;
  /** Removes a file, or a folder with all that it holds. */
  remove(address: string): Promise<void>;
  /** Overwrites an existing file of that name; so does `move`. */
  copy(address: string, toFolder: string, name: string): Promise<PhoneEntry>;
  move(address: string, toFolder: string, name: string): Promise<PhoneEntry>;
}

export interface PhoneTransfer<Result> {
  readonly result: Promise<Result>;
  abort(): void;
}

export interface UploadOptions {
  fileKey: string;
  fileName: string;
  mimeType?: string;
  httpMethod?: string;
  headers?: Readonly<Record<string, string>>;
  onProgress?: TransferProgress;
}

/**
 * Transfers between servers and files. Failures: 1 no such file, 2 bad address, 3 no connection or refused, 4 aborted.
 */
export interface PhoneTransfers {
  download(fromUrl: string, toFile: string, onProgress?: TransferProgress): PhoneTransfer<PhoneEntry>;
  upload(
    file: string,
    toUrl: string,
    options: UploadOptions,
  ): PhoneTransfer<{ responseCode: number; response: string }>;
}

export interface DatabaseColumn {
  name: string;
  /** "String", "Integer" (64 bits), "Double" or "Boolean". */
  valueType: string;
  /** "FIELD" for a plain value. */
  type: string;
  attributes: readonly string[];
}

export interface DatabaseTable {
  tableName: string;
  fields: readonly DatabaseColumn[];
}

/** Plain values by column. */
export type DatabaseRow = Record<string, unknown>;

/** A condition, as `{ operator: 'startWith', property: 'ancestry', value: '/p1' }`, or what joins conditions. */
export interface QueryElement {
  operator: string;
  property?: string;
  value?: unknown;
}

export interface DatabaseQuery {
  /** The table. */
  type: string;
  /**
   * "and" and "or" join their neighbours, "beginGroup" and "endGroup" are brackets, and conditions side by side must
   * all hold. An empty list selects every row.
   */
  query: readonly QueryElement[];
}

export interface DatabaseReadQuery extends DatabaseQuery {
  pagination?: { limit?: number; offset?: number };
  sort?: readonly { property: string; sort: 'ASCENDING' | 'DESCENDING' }[];
}

export interface DatabaseInfo {
  tablesInfo: readonly { type: string; count: number }[];
  size: number;
}

/** The phone's database of tables. A change is answered once it will survive a restart. */
export interface PhoneDatabase {
  /** Makes the missing tables. Existing ones keep their rows and their columns. */
  init(tables: readonly DatabaseTable[]): Promise<unknown>;
  /** Merges each row into the stored row of its id, if there is one. Properties that are not columns are ignored. */
  create(rows: { type: string; objects: readonly DatabaseRow[] }): Promise<unknown>;
  read(query: DatabaseReadQuery): Promise<DatabaseRow[]>;
  /** How many rows `read` would return. Without it, the app copies them over the bridge. */
  count?(query: DatabaseQuery): Promise<number>;
  update(changes: DatabaseQuery & { data: readonly { fieldName: string; newValue: unknown }[] }): Promise<unknown>;
  delete(query: DatabaseQuery): Promise<unknown>;
  info(): Promise<DatabaseInfo>;
  dropTable(name: string): Promise<unknown>;
  dropDatabase(): Promise<unknown>;
}

/** Buttons count from 1; 0 is a dialog that was closed without one. */
export interface PhoneDialogs {
  alert(message: string, title: string, button: string): Promise<void>;
  confirm(message: string, title: string, buttons: readonly string[]): Promise<number>;
  prompt(
    message: string,
    title: string,
    buttons: readonly string[],
    text: string,
  ): Promise<{ button: number; text: string }>;
}

export interface PictureOptions {
  source: 'camera' | 'library';
  /** A file of the app, or the phone's own address of the picture. */
  result: 'file' | 'native';
  /** The quality of the JPEG, in percent. */
  quality: number;
  correctOrientation: boolean;
  saveToPhotoAlbum: boolean;
  facing?: 'back' | 'front';
  /** The picture is made to fit, and keeps its proportions. */
  targetWidth?: number;
  targetHeight?: number;
}

export interface PhoneCamera {
  /** Resolves to the picture's address. Rejects with a text, also when the user cancels. */
  getPicture(options: PictureOptions): Promise<string>;
}

export interface PhoneInAppBrowser {
  /** Opens a page inside the app, or in the phone's browser with "_system". `options` is "name=value,...". */
  open(address: string, target: string, options?: string): OpenedPage;
}

export interface OpenedPage {
  /** `loadstart` and `loadstop` come with the address of each loaded page, `exit` when the browser has closed. */
  on(event: 'loadstart' | 'loadstop' | 'exit', listener: (event: { url: string }) => void): void;
  /** Adds style rules to the page that is loaded. */
  insertStyles(css: string): void;
  close(): void;
}

export interface PhoneStatusBar {
  readonly isVisible: boolean;
  show(): void;
  hide(): void;
  setColorByName(name: string): void;
  setColorByHexString(hex: string): void;
}
