import { type DBSchema, type IDBPDatabase, type IDBPTransaction, openDB } from 'idb';
import type {
  DatabaseColumn,
  DatabaseInfo,
  DatabaseQuery,
  DatabaseReadQuery,
  DatabaseRow,
  DatabaseTable,
  PhoneDatabase,
} from '~/kernel/bridge/PhoneBridge';
import type { Faults } from './Faults';
import { makeRowTest } from './makeRowTest';
import { takePage } from './takePage';

type Key = [table: string, index: number];

/** Rows that were written together, and the ids of those that were removed. */
interface Change {
  rows: DatabaseRow[];
  removed?: string[];
}

interface Schema extends DBSchema {
  tables: { key: string; value: DatabaseTable };
  /** In their order they make up the table. IndexedDB reads a few large records faster than many small ones. */
  changes: { key: Key; value: Change };
  /** The number of rows of each table. */
  counts: { key: string; value: number };
}

type Transaction = IDBPTransaction<Schema, (typeof STORES)[number][], 'readwrite'>;

interface Table {
  columns: ReadonlyMap<string, DatabaseColumn>;
  rows: Map<string, DatabaseRow>;
  /** The index of the next change. */
  next: number;
}

const STORES = ['tables', 'changes', 'counts'] as const;
const ROWS_PER_CHANGE = 200;
/** Changes are loaded in batches, so that a large table does not block the page. */
const BATCH = 10;

const VALUE_CHECKS: Readonly<Record<string, (value: unknown) => boolean>> = {
  String: (value) => typeof value === 'string',
  Integer: Number.isSafeInteger,
  Double: Number.isFinite,
  Boolean: (value) => typeof value === 'boolean',
};

const changesOf = (table: string, from = 0) => IDBKeyRange.bound([table, from], [table, Infinity]);

function splitRows(rows: readonly DatabaseRow[]): Change[] {
  const changes: Change[] = [];
  for (let from = 0; from < rows.length; from += ROWS_PER_CHANGE) {
    changes.push({ rows: rows.slice(from, from + ROWS_PER_CHANGE) });
  }
  return changes;
}

/** Many small changes are worth joining. */
const isScattered = ({ next, rows }: Table) => next > 100 + rows.size / 50;

function checkValue({ name, valueType }: DatabaseColumn, value: unknown): void {
  if (value === null || VALUE_CHECKS[valueType]?.(value)) return;
  throw new Error(`"${name}" takes no ${value === undefined ? 'undefined' : JSON.stringify(value)}`);
}

/**
 * The phone's native database over IndexedDB. A table is read into memory at its first use. Writes run one after
 * another, each in one transaction, and show in memory once they are committed.
 */
export class LocalDatabase implements PhoneDatabase {
  private readonly opened: Promise<IDBPDatabase<Schema>>;
  private readonly tables = new Map<string, Promise<Table>>();
  private lastWrite: Promise<unknown> = Promise.resolve();

  constructor(
    database: string,
    private readonly faults: Faults,
  ) {
    this.opened = openDB<Schema>(database, 2, {
      upgrade(db) {
        for (const name of db.objectStoreNames) db.deleteObjectStore(name);
        db.createObjectStore('tables', { keyPath: 'tableName' });
        db.createObjectStore('changes');
        db.createObjectStore('counts');
      },
      // Lets another connection delete the database.
      blocking: (_current, _blocked, event) => (event.target as IDBDatabase).close(),
    });
  }

  init(tables: readonly DatabaseTable[]): Promise<void> {
    return this.write('init', '', async () => {
      const known = new Set(await (await this.opened).getAllKeys('tables'));
      const missing = tables.filter(({ tableName }) => !known.has(tableName));
      await this.transact((transaction) => missing.map((table) => transaction.objectStore('tables').put(table)));
    });
  }

  create({ type, objects }: Parameters<PhoneDatabase['create']>[0]): Promise<void> {
    return this.change('create', type, ({ columns, rows }) => {
      const merged = new Map<string, DatabaseRow>();
      for (const object of objects) {
        const id = object.id as string;
        if (typeof id !== 'string' || !id) throw new Error('a row has no id');
        const row = { ...(merged.get(id) ?? rows.get(id)) };
        for (const [name, value] of Object.entries(object)) {
          const column = columns.get(name);
          if (!column) continue;
          checkValue(column, value);
          row[name] = value;
        }
        merged.set(id, row);
      }
      return merged;
    });
  }

  read({ type, query, ...options }: DatabaseReadQuery): Promise<DatabaseRow[]> {
    return this.look('read', type, async () => {
      const found = this.find(await this.getTable(type), query);
      return takePage(found, options).map((row) => ({ ...row }));
    });
  }

  count({ type, query }: DatabaseQuery): Promise<number> {
    return this.look('count', type, async () => this.find(await this.getTable(type), query).length);
  }

  update({ type, query, data }: Parameters<PhoneDatabase['update']>[0]): Promise<void> {
    return this.change('update', type, (table) => {
      const values: DatabaseRow = {};
      for (const { fieldName, newValue } of data) {
        const column = table.columns.get(fieldName);
        if (!column) throw new Error(`no column "${fieldName}"`);
        checkValue(column, newValue);
        values[fieldName] = newValue;
      }
      return new Map(this.find(table, query).map((row) => [row.id as string, { ...row, ...values }]));
    });
  }

  delete({ type, query }: DatabaseQuery): Promise<void> {
    return this.change(
      'delete',
      type,
      (table) => new Map(this.find(table, query).map((row) => [row.id as string, undefined])),
    );
  }

  info(): Promise<DatabaseInfo> {
    return this.look('info', '', async () => {
      const db = await this.opened;
      const names = await db.getAllKeys('tables');
      const tablesInfo = await Promise.all(
        names.map(async (type) => ({ type, count: (await db.get('counts', type)) ?? 0 })),
      );
      return { tablesInfo, size: (await navigator.storage.estimate()).usage ?? 0 };
    });
  }

  dropTable(name: string): Promise<void> {
    return this.write('dropTable', name, async () => {
      await this.transact((transaction) => [
        transaction.objectStore('tables').delete(name),
        transaction.objectStore('changes').delete(changesOf(name)),
        transaction.objectStore('counts').delete(name),
      ]);
      this.tables.delete(name);
    });
  }

  dropDatabase(): Promise<void> {
    return this.write('dropDatabase', '', async () => {
      await this.transact((transaction) => STORES.map((name) => transaction.objectStore(name).clear()));
      this.tables.clear();
    });
  }

  private look<Result>(name: string, address: string, run: () => Promise<Result>): Promise<Result> {
    return this.faults.run({ name, address, run });
  }

  /** Stores the rows that `plan` returns, and removes those that it gives as undefined. */
  private change(
    name: string,
    type: string,
    plan: (table: Table) => ReadonlyMap<string, DatabaseRow | undefined>,
  ): Promise<void> {
    return this.write(name, type, async () => {
      // Before the transaction, which would end by itself while it waits for another one.
      const table = await this.getTable(type);
      const planned = plan(table);
      if (!planned.size) return;
      const written = [...planned.values()].filter((row) => row !== undefined);
      const removed = [...planned].flatMap(([id, row]) => (row || !table.rows.has(id) ? [] : id));
      const added = written.filter(({ id }) => !table.rows.has(id as string));
      const count = table.rows.size + added.length - removed.length;
      const changes = splitRows(written);
      if (removed.length) changes.push({ rows: [], removed });
      await this.transact((transaction) => {
        const store = transaction.objectStore('changes');
        const counted = transaction.objectStore('counts').put(count, type);
        if (!count) return [counted, store.delete(changesOf(type))];
        return [counted, ...changes.map((change, index) => store.put(change, [type, table.next + index]))];
      });
      table.next += changes.length;
      for (const [id, row] of planned) {
        if (row) table.rows.set(id, row);
        else table.rows.delete(id);
      }
    });
  }

  private write(name: string, address: string, work: () => Promise<void>): Promise<void> {
    const run = () => {
      const result = this.lastWrite.then(work);
      this.lastWrite = result.catch(() => {});
      return result;
    };
    // A native transaction that is cut off leaves nothing behind.
    return this.faults.run({ name, address, run, runHalf: () => Promise.resolve() });
  }

  private async transact(request: (transaction: Transaction) => Promise<unknown>[]): Promise<void> {
    const transaction = (await this.opened).transaction([...STORES], 'readwrite');
    await Promise.all([...request(transaction), transaction.done]);
  }

  private find({ rows }: Table, query: DatabaseQuery['query']): DatabaseRow[] {
    if (!query.length) return [...rows.values()];
    const test = makeRowTest(query);
    const found: DatabaseRow[] = [];
    for (const row of rows.values()) if (test(row)) found.push(row);
    return found;
  }

  private getTable(name: string): Promise<Table> {
    const known = this.tables.get(name);
    if (known) return known;
    const table = this.load(name);
    this.tables.set(name, table);
    table.catch(() => this.tables.delete(name));
    return table;
  }

  private async load(name: string): Promise<Table> {
    const transaction = (await this.opened).transaction([...STORES], 'readwrite');
    const scheme = await transaction.objectStore('tables').get(name);
    if (!scheme) throw new Error(`no table "${name}"`);
    const table: Table = {
      columns: new Map(scheme.fields.map((column) => [column.name, column])),
      rows: new Map(),
      next: 0,
    };
    const store = transaction.objectStore('changes');
    const lastKey = (await store.openKeyCursor(changesOf(name), 'prev'))?.key;
    const end = lastKey ? lastKey[1] + 1 : 0;
    const batches: Promise<Change[]>[] = [];
    // All at once, so that the next batch is read while the page takes over the last one.
    for (let from = 0; from < end; from += BATCH) {
      batches.push(store.getAll(IDBKeyRange.bound([name, from], [name, from + BATCH], false, true)));
    }
    for (const batch of batches) {
      for (const { rows, removed = [] } of await batch) {
        for (const row of rows) table.rows.set(row.id as string, row);
        for (const id of removed) table.rows.delete(id);
      }
    }
    table.next = end;
    if (isScattered(table)) {
      const joined = splitRows([...table.rows.values()]);
      void store.delete(changesOf(name));
      joined.forEach((change, index) => void store.put(change, [name, index]));
      table.next = joined.length;
    }
    await transaction.done;
    return table;
  }
}
