import { Broadcast } from '~/kernel/base/Broadcast';
import { ClientException } from '~/kernel/base/ClientException';
import type { EventBus } from '~/kernel/base/EventBus';
import { makeLogger } from '~/kernel/base/makeLogger';
import type {
  DatabaseInfo,
  DatabaseReadQuery,
  DatabaseRow,
  DatabaseTable,
  PhoneDatabase,
  QueryElement,
} from '~/kernel/bridge/PhoneBridge';
import { notify } from '~/kernel/ports/notify';
import { trackError } from '~/kernel/ports/trackError';
import { DatabaseEvents } from '~/vocabulary/events/DatabaseEvents';
import type { ReadOptions } from '../core/ReadOptions';
import type { Specification } from '../core/specification/Specification';
import { WriteOrder } from '../core/WriteOrder';
import { DatabaseHealth } from './DatabaseHealth';
import { DatabaseMarks, type DatabaseMarksClass } from './DatabaseMarks';
import { type EmbeddedFields, RealmQueryDataPerformer } from './RealmQueryDataPerformer';
import { RealmSchemeService } from './RealmSchemeService';
import { RealmUtils } from './RealmUtils';
import { ReplacedRows } from './ReplacedRows';
import { SchemeStorage } from './SchemeStorage';
import { TableStorage } from './TableStorage';
import { TestTable } from './TestTable';

export interface DatabaseOptions {
  plugin?: PhoneDatabase;
  bus?: EventBus;
  marks?: DatabaseMarksClass;
  isIOS?: boolean;
  /** Saves what must outlive the tables of these names, before an update of the app drops them. */
  beforeDrop?: (names: readonly string[], database: RealmDatabaseWrapper) => Promise<void>;
}

interface FailedRequest {
  name: string;
  table?: string;
  query?: readonly QueryElement[];
  isCounted?: boolean;
  announce?: (reason: unknown) => void;
}

const MAX_ROWS = 1000;
const MANY_ERRORS = 100;
const CORRUPTED_NOTICE_MS = 30_000;
const CORRUPTED = 'Database check unsuccessful';

const logger = makeLogger('realm database');

/** Stored values stay on the device: a report tells only which columns were asked for. */
const describeQuery = (query?: readonly QueryElement[]) =>
  query ? `, query: ${query.map(({ operator, property = '' }) => `${property} ${operator}`).join(' ')}` : '';

/** The phone's database. Writes to one table run one after another; each rejects with the plugin's reason. */
export class RealmDatabaseWrapper {
  readonly marks: DatabaseMarksClass;
  private readonly plugin: PhoneDatabase | undefined;
  private readonly bus: EventBus;
  private readonly performer: RealmQueryDataPerformer;
  private readonly schemeService: RealmSchemeService;
  private readonly columns = new SchemeStorage();
  private readonly order = new WriteOrder();
  private readonly replaced = new ReplacedRows(() => this.getPlugin());
  private cleaning: Promise<boolean> | undefined;
  private errors = 0;

  constructor(
    private readonly schemes: readonly DatabaseTable[],
    private readonly embedded: EmbeddedFields,
    options: DatabaseOptions = {},
  ) {
    this.plugin = options.plugin ?? globalThis.phoneBridge?.realmDatabase;
    if (!this.plugin) logger.error('Database plugin not found');
    this.bus = options.bus ?? Broadcast;
    this.marks = options.marks ?? DatabaseMarks;
    this.columns.applyScheme([...schemes, TestTable]);
    this.performer = new RealmQueryDataPerformer(this.columns, embedded);
    const { isIOS, beforeDrop } = options;
    this.schemeService = new RealmSchemeService(
      new TableStorage(this.marks.mark('d-schemes')),
      this,
      { isIOS, beforeDrop: (names) => Promise.resolve(beforeDrop?.(names, this)) },
      this.bus,
    );
  }

  /** Checks the database and updates its tables. Returns the names of those whose rows are gone. */
  async init(): Promise<string[]> {
    const areMarksKnown = await this.marks.open().then(
      () => true,
      () => false,
    );
    if (!(await DatabaseHealth.checkDb(this, this.embedded)) || !areMarksKnown) {
      if (await this.isMerelyFull()) {
        await this.replaced.finish().catch(() => {});
        return [];
      }
      notify('error', 'database.corruptedMsg', { autoHideDuration: CORRUPTED_NOTICE_MS });
      this.bus.trig(DatabaseEvents.dbCorrupted, null);
      trackError(CORRUPTED);
      throw new ClientException(CORRUPTED);
    }
    const { unfinishedClean } = this.marks;
    const kept = unfinishedClean.read();
    for (const { type } of kept ? (await this.info()).tablesInfo : []) {
      if (!kept!.includes(type)) await this.dropTable(type);
    }
    const dropped = await this.schemeService.dropChangedTables(this.schemes);
    await this.initTables(this.schemes);
    if (kept) {
      // All is downloaded again, perhaps for another user.
      await this.marks.mark('loaderQueue').save(null);
      await unfinishedClean.save(null);
    }
    await this.replaced.finish(dropped);
    this.bus.trig(DatabaseEvents.onDatabaseReady, null);
    return dropped;
  }

  /**
   * Call it when the tables that `init` has named are marked for a new download. If the app is killed before that, the
   * next `init` names them again; otherwise the app would take the emptied tables for complete ones.
   */
  keepScheme(): Promise<void> {
    return this.schemeService.saveScheme(this.schemes);
  }

  ready(): boolean {
    return Boolean(this.plugin);
  }

  hasTable(name: string): boolean {
    return this.schemes.some(({ tableName }) => tableName === name);
  }

  /** Tells a database that takes nothing, as on a full disk, from one that has refused a single row. */
  async isWritable(): Promise<boolean> {
    try {
      await this.replaced.tryOut();
      return true;
    } catch {
      return false;
    }
  }

  async initTables(schemes: readonly DatabaseTable[] = []): Promise<true> {
    const announce = (reason: unknown) => this.bus.trig(DatabaseEvents.onInitError, schemes, reason);
    await this.ask((plugin) => plugin.init(schemes), { name: 'init', isCounted: true, announce });
    this.bus.trig(DatabaseEvents.onInit, schemes);
    return true;
  }

  /** Merges each row into the stored row of its id. Null empties a column; what is missing or undefined stays. */
  create(table: string, rows: readonly DatabaseRow[]): Promise<true> {
    return this.write(table, async (): Promise<true> => {
      for (let from = 0; from < rows.length; from += MAX_ROWS) {
        await this.writeChunk(table, rows.slice(from, from + MAX_ROWS));
      }
      return true;
    });
  }

  /** The same as `create`. */
  save(table: string, rows: readonly DatabaseRow[]): Promise<true> {
    return this.create(table, rows);
  }

  /** Writes whole rows: the columns that a row lacks are emptied. */
  replace(table: string, rows: readonly DatabaseRow[]): Promise<true> {
    const blank = this.performer.getBlankRow(table);
    return this.create(
      table,
      rows.map((row) => ({ ...blank, ...row })),
    );
  }

  read(table: string, specification: Specification, options?: ReadOptions): Promise<DatabaseRow[]> {
    return this.readByQuery(table, this.performer.getReadQuery(table, specification, options));
  }

  async readByQuery(table: string, request: DatabaseReadQuery): Promise<DatabaseRow[]> {
    const announce = (reason: unknown) => this.bus.trig(DatabaseEvents.readError, table, reason);
    const failed = { name: 'read', table, query: request.query, isCounted: true, announce };
    const rows = await this.ask((plugin) => plugin.read(request), failed);
    const embedded = this.embedded.get(table) ?? [];
    const links = this.columns.getLinks(table);
    for (const row of rows) {
      for (const name of embedded) this.restore(table, row, name);
      RealmUtils.restoreRelatedValue(row, links);
    }
    return rows;
  }

  /** Undefined if the shell cannot count, so that the rows have to be read. */
  async countByQuery(table: string, query: readonly QueryElement[]): Promise<number | undefined> {
    if (!this.plugin?.count) return undefined;
    const announce = (reason: unknown) => this.bus.trig(DatabaseEvents.readError, table, reason);
    const failed = { name: 'count', table, query, isCounted: true, announce };
    return this.ask((plugin) => plugin.count!({ type: table, query }), failed);
  }

  update(table: string, specification: Specification, data: DatabaseRow): Promise<unknown> {
    const request = this.performer.getUpdateQuery(table, specification, data);
    return this.write(table, () => this.ask((plugin) => plugin.update(request), this.failedWrite('update', request)));
  }

  delete(table: string, specification: Specification): Promise<unknown> {
    return this.deleteByQuery(table, this.performer.getQuery(specification));
  }

  /** An empty query removes every row. */
  deleteByQuery(table: string, query: readonly QueryElement[]): Promise<unknown> {
    const request = { type: table, query };
    return this.write(table, () => this.ask((plugin) => plugin.delete(request), this.failedWrite('delete', request)));
  }

  async dropTable(table: string): Promise<true> {
    const announce = (reason: unknown) => this.bus.trig(DatabaseEvents.dropTableError, table, reason);
    await this.ask((plugin) => plugin.dropTable(table), { name: 'table drop', table, announce });
    this.bus.trig(DatabaseEvents.onDropTable, [table]);
    return true;
  }

  async drop(): Promise<unknown> {
    const announce = (reason: unknown) => this.bus.trig(DatabaseEvents.dropError, reason);
    const answer = await this.ask((plugin) => plugin.dropDatabase(), { name: 'drop', announce });
    await this.marks.restore();
    this.bus.trig(DatabaseEvents.onDropDatabase, answer);
    return answer;
  }

  /** Empties all tables but those named. Returns false if a step has failed. Callers that overlap share one run. */
  cleanDatabase(kept: readonly string[] = []): Promise<boolean> {
    this.cleaning ??= this.clean(kept).finally(() => (this.cleaning = undefined));
    return this.cleaning;
  }

  async count(table: string): Promise<number> {
    const announce = (reason: unknown) => this.bus.trig(DatabaseEvents.readError, table, reason);
    const { tablesInfo } = await this.ask((plugin) => plugin.info(), {
      name: 'count',
      table,
      isCounted: true,
      announce,
    });
    const found = tablesInfo.find(({ type }) => type === table);
    if (!found) throw new ClientException('Table not found');
    return found.count;
  }

  async size(): Promise<number> {
    return (await this.info()).size;
  }

  async info(): Promise<DatabaseInfo> {
    const { tablesInfo, size } = await this.ask((plugin) => plugin.info(), { name: 'info' });
    return { tablesInfo: tablesInfo.filter(({ type }) => !this.marks.isOwnTable(type)), size };
  }

  /**
   * Whether the database takes nothing, as on a full disk, but still has all tables as this version of the app needs
   * them. It is used then: without it, new changes would reach the server before the older ones that it holds.
   */
  private async isMerelyFull(): Promise<boolean> {
    if (this.marks.unfinishedClean.read() || !this.schemeService.isKept(this.schemes) || (await this.isWritable()))
      return false;
    try {
      const present = new Set((await this.info()).tablesInfo.map(({ type }) => type));
      return this.schemes.every(({ tableName }) => present.has(tableName));
    } catch {
      return false;
    }
  }

  private async clean(kept: readonly string[]): Promise<boolean> {
    try {
      const toKeep = await this.marks.beginClean(kept);
      // Emptied, not dropped: other parts of the app go on reading and writing them.
      for (const { tableName } of this.schemes)
        if (!toKeep.includes(tableName)) await this.deleteByQuery(tableName, []);
      await this.marks.unfinishedClean.save(null);
      return true;
    } catch (error) {
      logger.error('the database could not be emptied', error);
      return false;
    }
  }

  private async writeChunk(table: string, given: readonly DatabaseRow[]): Promise<void> {
    const rows = given.map((row) => this.performer.adapt(table, row));
    const emptied = new Map(rows.map((row) => [row.id, this.performer.getEmptied(table, row)]));
    for (const [id, columns] of emptied) if (!columns.length) emptied.delete(id);
    const failed = { name: 'write', table };
    if (emptied.size) await this.ask(() => this.replaced.empty(table, emptied), failed);
    await this.ask((plugin) => plugin.create(this.performer.getCreateQuery(table, rows)), failed);
  }

  private write<Result>(table: string, work: () => Promise<Result>): Promise<Result> {
    return this.order.run([table], async () => {
      await this.replaced.repair();
      return work();
    });
  }

  private getPlugin(): PhoneDatabase {
    if (!this.plugin) throw new ClientException('Database plugin not found');
    return this.plugin;
  }

  private restore(table: string, row: DatabaseRow, name: string): void {
    const text = row[name];
    if (!text || typeof text !== 'string') return;
    try {
      row[name] = JSON.parse(RealmUtils.unescapeQuotes(text));
    } catch (error) {
      logger.error('a stored value is not readable', table, name, error);
      this.bus.trig(DatabaseEvents.readError, table, error, 'JSON_ERROR');
    }
  }

  private failedWrite(name: string, { type, query }: { type: string; query: readonly QueryElement[] }): FailedRequest {
    const announce = (reason: unknown) => this.bus.trig(DatabaseEvents.writeError, type, reason);
    return { name, table: type, query, isCounted: true, announce };
  }

  private async ask<Answer>(
    request: (plugin: PhoneDatabase) => Promise<Answer>,
    { name, table = '', query, isCounted, announce }: FailedRequest,
  ): Promise<Answer> {
    try {
      return await request(this.getPlugin());
    } catch (reason) {
      logger.error(`${name} error`, table, reason);
      trackError(`database ${name} error. Table: ${table}${describeQuery(query)}`);
      announce?.(reason);
      if (isCounted && ++this.errors > MANY_ERRORS) this.bus.trig(DatabaseEvents.tooManyErrors, this.errors);
      throw reason;
    }
  }
}
