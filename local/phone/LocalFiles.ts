import { type DBSchema, type IDBPDatabase, openDB } from 'idb';
import type { FileRecord, PhoneEntry, PhoneFiles } from '~/kernel/bridge/PhoneBridge';
import { decodeEscapes } from '~/kernel/text/decodeEscapes';
import type { Faults } from './Faults';

/** Small files are stored as bytes, which is faster; large ones as blobs, which load lazily. */
type Content = ArrayBuffer | Blob;

/** A file, or a folder when it has no content. */
interface Item {
  address: string;
  changedAt: number;
  content?: Content;
}

interface Schema extends DBSchema {
  items: { key: string; value: Item };
}

const BLOB_BYTES = 100_000;
const NOT_FOUND = { code: 1 };

const MEDIA_TYPES: Readonly<Record<string, string>> = {
  gif: 'image/gif',
  jpeg: 'image/jpeg',
  jpg: 'image/jpeg',
  json: 'application/json',
  pdf: 'application/pdf',
  png: 'image/png',
  svg: 'image/svg+xml',
  txt: 'text/plain',
};

const isFolder = (address: string) => address.endsWith('/');
const asFolder = (address: string) => (isFolder(address) ? address : `${address}/`);
const nameOf = (address: string) => address.split('/').filter(Boolean).at(-1)!;
const parentOf = (address: string) => address.slice(0, address.lastIndexOf('/', address.length - 2) + 1);
const typeOf = (address: string) => MEDIA_TYPES[address.slice(address.lastIndexOf('.') + 1).toLowerCase()] ?? '';
const sizeOf = (content: Content) => (content instanceof Blob ? content.size : content.byteLength);
const toEntry = ({ address }: Item): PhoneEntry => ({
  name: nameOf(address),
  isFile: !isFolder(address),
  nativeUrl: address,
});

/** Reads through a `Response`, because reading a `Blob` calls the browser's main process and takes a millisecond. */
async function toContent(data: BlobPart): Promise<Content> {
  // A photo need not pass through the page, as it would not on a phone.
  if (data instanceof Blob && data.size >= BLOB_BYTES) return new Blob([data]);
  const bytes = await new Response(data).arrayBuffer();
  return bytes.byteLength < BLOB_BYTES ? bytes : new Blob([bytes]);
}

/**
 * The phone's file system in IndexedDB: a completed write survives a reload. All items are also held in memory, since
 * `toPageAddress` is synchronous.
 */
export class LocalFiles implements PhoneFiles {
  readonly storageFolder = 'file:///phone/';
  readonly dataFolder = 'file:///phone/files/';
  readonly opened: Promise<void>;
  private readonly items = new Map<string, Item>();
  private readonly pageAddresses = new WeakMap<Content, string>();
  private db!: IDBPDatabase<Schema>;

  constructor(
    database: string,
    private readonly faults: Faults,
  ) {
    this.opened = this.open(database);
  }

  getFile(address: string): Promise<PhoneEntry> {
    return this.look('getFile', address, toEntry);
  }

  getFolder(path: string, { create = false } = {}): Promise<PhoneEntry> {
    const address = asFolder(path);
    if (!create || this.items.has(address)) return this.look('getFolder', address, toEntry);
    return this.change('getFolder', address, () => this.put({ address, changedAt: Date.now() }));
  }

  list(path: string): Promise<PhoneEntry[]> {
    return this.look('list', asFolder(path), (folder) =>
      [...this.items.values()].filter(({ address }) => parentOf(address) === folder.address).map(toEntry),
    );
  }

  getRecord(file: string): Promise<FileRecord> {
    return this.look('getRecord', file, ({ content, changedAt }) => ({
      name: nameOf(file),
      type: typeOf(file),
      size: sizeOf(content!),
      lastModified: changedAt,
    }));
  }

  readText(file: string): Promise<string> {
    return this.look('readText', file, ({ content }) => new Response(content).text());
  }

  async readDataUrl(file: string): Promise<string> {
    const blob = await this.readBlob(file);
    return new Promise((resolve, reject) => {
      const reader = new FileReader();
      reader.onload = () => resolve(reader.result as string);
      reader.onerror = () => reject(reader.error);
      reader.readAsDataURL(blob);
    });
  }

  readBlob(file: string): Promise<Blob> {
    return this.look('readBlob', file, ({ content }) => new Blob([content!], { type: typeOf(file) }));
  }

  async write(address: string, data: BlobPart): Promise<void> {
    const whole = await toContent(data);
    const store = (content: Content) => this.put({ address, changedAt: Date.now(), content });
    const storeHalf = () => store(whole.slice(0, sizeOf(whole) / 2));
    await this.change('write', address, () => store(whole), storeHalf);
  }

  remove(address: string): Promise<void> {
    return this.change('remove', address, () => this.store([], this.inside(address)));
  }

  copy(source: string, toFolder: string, name: string): Promise<PhoneEntry> {
    return this.change('copy', source, () => this.transfer(source, toFolder, name, false));
  }

  move(source: string, toFolder: string, name: string): Promise<PhoneEntry> {
    return this.change('move', source, () => this.transfer(source, toFolder, name, true));
  }

  /** Accepts percent-encoded names too. Returns the address unchanged if no stored file has it. */
  toPageAddress(nativeUrl: string): string {
    const { address, content } = this.items.get(nativeUrl) ?? this.items.get(decodeEscapes(nativeUrl)) ?? {};
    if (!address || !content) return nativeUrl;
    const known = this.pageAddresses.get(content);
    if (known) return known;
    const pageAddress = URL.createObjectURL(new Blob([content], { type: typeOf(address) }));
    this.pageAddresses.set(content, pageAddress);
    return pageAddress;
  }

  private async open(database: string): Promise<void> {
    this.db = await openDB<Schema>(database, 1, {
      upgrade(db) {
        db.createObjectStore('items', { keyPath: 'address' });
      },
      // Lets another connection delete the database.
      blocking: () => this.db.close(),
    });
    for (const address of [this.storageFolder, this.dataFolder]) this.items.set(address, { address, changedAt: 0 });
    for (const item of await this.db.getAll('items')) this.items.set(item.address, item);
  }

  private look<Result>(name: string, address: string, read: (item: Item) => Result | Promise<Result>): Promise<Result> {
    return this.faults.run({ name, address, run: () => this.opened.then(() => read(this.find(address))) });
  }

  private change<Result>(
    name: string,
    address: string,
    run: () => Promise<Result>,
    runHalf: () => Promise<unknown> = () => Promise.resolve(),
  ): Promise<Result> {
    return this.faults.run({
      name,
      address,
      run: () => this.opened.then(run),
      runHalf: () => this.opened.then(runHalf),
    });
  }

  private async put(item: Item): Promise<PhoneEntry> {
    this.find(parentOf(item.address));
    await this.store([item]);
    return toEntry(item);
  }

  private async transfer(source: string, folder: string, name: string, isMove: boolean): Promise<PhoneEntry> {
    const items = this.inside(source);
    const target = this.find(asFolder(folder)).address + (isFolder(source) ? asFolder(name) : name);
    const placed = items.map((item) => ({ ...item, address: target + item.address.slice(source.length) }));
    await this.store(placed, isMove ? items : []);
    return toEntry(this.find(target));
  }

  private find(address: string): Item {
    const item = this.items.get(address);
    if (!item) throw NOT_FOUND;
    return item;
  }

  /** Returns the item and its descendants. */
  private inside(address: string): Item[] {
    const item = this.find(address);
    return isFolder(address) ? [...this.items.values()].filter((each) => each.address.startsWith(address)) : [item];
  }

  private async store(items: readonly Item[], removed: readonly Item[] = []): Promise<void> {
    const transaction = this.db.transaction('items', 'readwrite');
    await Promise.all([
      ...removed.map(({ address }) => transaction.store.delete(address)),
      ...items.map((item) => transaction.store.put(item)),
      transaction.done,
    ]);
    for (const { address } of removed) this.items.delete(address);
    for (const item of items) this.items.set(item.address, item);
  }
}
