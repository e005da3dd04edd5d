import { type DBSchema, type IDBPDatabase, openDB } from 'idb';
import type { PhoneEntry, PhoneFiles } from '~/kernel/bridge/PhoneBridge';
import type { Faults } from './Faults';

/** A file, or a folder when it has no content. */
interface Item {
  address: string;
  changedAt: number;
  content?: Blob;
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

/**
 * The phone's file system in IndexedDB: what has been answered survives a reload. All items are also held in memory, since
 * the page's address of a file must be known at once.
 */
export class LocalFiles implements PhoneFiles {
  readonly storageFolder = 'file:///phone/';
  readonly dataFolder = 'file:///phone/files/';
  readonly opened: Promise<void>;
  private readonly items = new Map<string, Item>();
  private readonly pageAddresses = new WeakMap<Blob, string>();
  private db!: IDBPDatabase<Schema>;

  constructor(
    database: string,
    private readonly faults: Faults,
  ) {
    this.opened = this.open(database);
  }

  getFile(address: string, { create = false } = {}): Promise<PhoneEntry> {
    return this.getOrCreate('getFile', address, create && { address, changedAt: Date.now(), content: new Blob() });
  }

  getFolder(path: string, { create = false } = {}): Promise<PhoneEntry> {
    const address = asFolder(path);
    return this.getOrCreate('getFolder', address, create && { address, changedAt: Date.now() });
  }

  list(path: string): Promise<PhoneEntry[]> {
    const folder = asFolder(path);
    return this.look('list', folder, () => {
      this.find(folder);
      return [...this.items.values()].filter(({ address }) => parentOf(address) === folder).map(toEntry);
    });
  }

  read(file: string): Promise<File> {
    return this.look('read', file, () => {
      const { content, changedAt } = this.find(file);
      if (!content) throw WRONG_KIND;
      const type = MEDIA_TYPES[file.slice(file.lastIndexOf('.') + 1).toLowerCase()] ?? '';
      return new File([content], nameOf(file), { type, lastModified: changedAt });
    });
  }

  write(file: string, data: BlobPart): Promise<void> {
    const content = new Blob([data]);
    const store = async (written: Blob) => {
      if (!this.find(file).content) throw WRONG_KIND;
      await this.store([{ address: file, changedAt: Date.now(), content: written }]);
    };
    return this.change(
      'write',
      file,
      () => store(content),
      () => store(content.slice(0, content.size / 2)),
    );
  }

  remove(address: string): Promise<void> {
    return this.change('remove', address, () =>
      this.store(
        [],
        this.inside(address).map((item) => item.address),
      ),
    );
  }

  copy(source: string, toFolder: string, name: string): Promise<PhoneEntry> {
    return this.change('copy', source, () => this.transfer(source, toFolder, name, false));
  }

  move(source: string, toFolder: string, name: string): Promise<PhoneEntry> {
    return this.change('move', source, () => this.transfer(source, toFolder, name, true));
  }

  /** Names in addresses may come escaped. Addresses that are no stored file's stay as they are. */
  toPageAddress(nativeUrl: string): string {
    const content = (this.items.get(nativeUrl) ?? this.items.get(decodeURI(nativeUrl)))?.content;
    if (!content) return nativeUrl;
    const address = this.pageAddresses.get(content) ?? URL.createObjectURL(content);
    this.pageAddresses.set(content, address);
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

  private getOrCreate(name: string, address: string, created: Item | false): Promise<PhoneEntry> {
    if (!created || this.items.has(address)) return this.look(name, address, () => toEntry(this.find(address)));
    return this.change(name, address, async () => {
      const existing = this.items.get(address);
      if (existing) return toEntry(existing);
      this.find(parentOf(address));
      if (this.other(address)) throw WRONG_KIND;
      await this.store([created]);
      return toEntry(created);
    });
  }

  private async transfer(source: string, folder: string, name: string, isMove: boolean): Promise<PhoneEntry> {
    const moved = this.inside(source);
    const parent = this.find(asFolder(folder)).address;
    const target = parent + name + (isFolder(source) ? '/' : '');
    if (target === source || (isFolder(source) && target.startsWith(source)) || this.other(target))
      throw INVALID_CHANGE;
    const removed = isMove ? moved.map(({ address }) => address) : [];
    await this.store(
      moved.map((item) => ({ ...item, address: target + item.address.slice(source.length) })),
      removed,
    );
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

  private async store(items: readonly Item[], removed: readonly string[] = []): Promise<void> {
    const transaction = this.db.transaction('items', 'readwrite');
    try {
      await Promise.all([
        ...removed.map((address) => transaction.store.delete(address)),
        ...items.map((item) => transaction.store.put(item)),
        transaction.done,
      ]);
    } catch (failure) {
      throw (failure as DOMException).name === 'QuotaExceededError' ? NO_SPACE : failure;
    }
    for (const address of removed) this.items.delete(address);
    for (const item of items) this.items.set(item.address, item);
  }
}
