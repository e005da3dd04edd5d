import { type DBSchema, type IDBPDatabase, openDB } from 'idb';
import type { PhoneEntry, PhoneFiles } from '~/kernel/bridge/PhoneBridge';
import { decodeEscapes } from '~/kernel/text/decodeEscapes';
import type { Faults } from './Faults';

/** A file, or a folder when it has no content. */
interface Item {
  address: string;
  changedAt: number;
  content?: ArrayBuffer;
}

interface Schema extends DBSchema {
  items: { key: string; value: Item };
}

const NOT_FOUND = { code: 1 };
const INVALID_CHANGE = { code: 9 };
const NO_SPACE = { code: 10 };
const WRONG_KIND = { code: 11 };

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
const parentOf = (address: string) => address.slice(0, address.replace(/\/$/, '').lastIndexOf('/') + 1);
const toEntry = ({ address }: Item): PhoneEntry => ({
  name: nameOf(address),
  isFile: !isFolder(address),
  nativeUrl: address,
});

function toFile({ address, content, changedAt }: Item): File {
  if (!content) throw WRONG_KIND;
  const type = MEDIA_TYPES[address.slice(address.lastIndexOf('.') + 1).toLowerCase()] ?? '';
  return new File([content], nameOf(address), { type, lastModified: changedAt });
}

/**
 * The phone's file system in IndexedDB: what has been answered survives a reload. All items are also held in memory, since
 * the page's address of a file must be known at once.
 */
export class LocalFiles implements PhoneFiles {
  readonly storageFolder = 'file:///phone/';
  readonly dataFolder = 'file:///phone/files/';
  readonly opened: Promise<void>;
  private readonly items = new Map<string, Item>();
  private readonly pageAddresses = new WeakMap<ArrayBuffer, string>();
  private db!: IDBPDatabase<Schema>;

  constructor(
    database: string,
    private readonly faults: Faults,
  ) {
    this.opened = this.open(database);
  }

  getFile(address: string): Promise<PhoneEntry> {
    return this.look('getFile', address, () => toEntry(this.find(address)));
  }

  getFolder(path: string, { create = false } = {}): Promise<PhoneEntry> {
    const address = asFolder(path);
    if (!create || this.items.has(address)) return this.look('getFolder', address, () => toEntry(this.find(address)));
    return this.change('getFolder', address, async () => {
      if (!this.items.has(address)) await this.put({ address, changedAt: Date.now() });
      return toEntry(this.find(address));
    });
  }

  list(path: string): Promise<PhoneEntry[]> {
    const folder = asFolder(path);
    return this.look('list', folder, () => {
      this.find(folder);
      return [...this.items.values()].filter(({ address }) => parentOf(address) === folder).map(toEntry);
    });
  }

  read(file: string): Promise<File> {
    return this.look('read', file, () => toFile(this.find(file)));
  }

  write(file: string, data: BlobPart): Promise<void> {
    const store = async (part: number) => {
      const bytes = await new Blob([data]).arrayBuffer();
      await this.put({ address: file, changedAt: Date.now(), content: bytes.slice(0, bytes.byteLength * part) });
    };
    const [storeAll, storeHalf] = [() => store(1), () => store(0.5)];
    return this.change('write', file, storeAll, storeHalf);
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

  /** Names in addresses may come escaped. Addresses that are no stored file's stay as they are. */
  toPageAddress(nativeUrl: string): string {
    const item = this.items.get(nativeUrl) ?? this.items.get(decodeEscapes(nativeUrl));
    if (!item?.content) return nativeUrl;
    const address = this.pageAddresses.get(item.content) ?? URL.createObjectURL(toFile(item));
    this.pageAddresses.set(item.content, address);
    return address;
  }

  private async open(database: string): Promise<void> {
    this.db = await openDB<Schema>(database, 1, {
      upgrade(db) {
        db.createObjectStore('items', { keyPath: 'address' });
      },
      // Somebody deletes the database.
      blocking: () => this.db.close(),
    });
    for (const address of [this.storageFolder, this.dataFolder]) this.items.set(address, { address, changedAt: 0 });
    for (const item of await this.db.getAll('items')) this.items.set(item.address, item);
  }

  private look<Result>(name: string, address: string, run: () => Result): Promise<Result> {
    return this.faults.run({ name, address, run: () => this.opened.then(run) });
  }

  private change<Result>(
    name: string,
    address: string,
    run: () => Promise<Result>,
    runHalf = () => Promise.resolve(),
  ): Promise<Result> {
    return this.faults.run({
      name,
      address,
      run: () => this.opened.then(run),
      runHalf: () => this.opened.then(runHalf),
    });
  }

  private async put(item: Item): Promise<void> {
    this.find(parentOf(item.address));
    if (this.other(item.address)) throw WRONG_KIND;
    await this.store([item]);
  }

  private async transfer(source: string, folder: string, name: string, isMove: boolean): Promise<PhoneEntry> {
    const moved = this.inside(source);
    const parent = this.find(asFolder(folder)).address;
    const target = parent + name + (isFolder(source) ? '/' : '');
    const isInside = target === source || (isFolder(source) && target.startsWith(source));
    if (isInside || this.other(target)) throw INVALID_CHANGE;
    const placed = moved.map((item) => ({ ...item, address: target + item.address.slice(source.length) }));
    await this.store(placed, isMove ? moved : []);
    return toEntry(this.find(target));
  }

  private find(address: string): Item {
    const item = this.items.get(address);
    if (item) return item;
    throw this.other(address) ? WRONG_KIND : NOT_FOUND;
  }

  /** The folder that has a file's name, or the file that has a folder's. */
  private other(address: string): Item | undefined {
    return this.items.get(isFolder(address) ? address.slice(0, -1) : `${address}/`);
  }

  /** An item and all that it holds. */
  private inside(address: string): Item[] {
    const item = this.find(address);
    return isFolder(address) ? [...this.items.values()].filter((each) => each.address.startsWith(address)) : [item];
  }

  private async store(items: readonly Item[], removed: readonly Item[] = []): Promise<void> {
    const transaction = this.db.transaction('items', 'readwrite');
    try {
      await Promise.all([
        ...removed.map(({ address }) => transaction.store.delete(address)),
        ...items.map((item) => transaction.store.put(item)),
        transaction.done,
      ]);
    } catch (failure) {
      throw (failure as DOMException).name === 'QuotaExceededError' ? NO_SPACE : failure;
    }
    for (const { address } of removed) this.items.delete(address);
    for (const item of items) this.items.set(item.address, item);
  }
}
