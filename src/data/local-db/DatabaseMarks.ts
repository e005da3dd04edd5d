import { makeLogger } from '~/kernel/base/makeLogger';
import type { DatabaseTable, PhoneDatabase } from '~/kernel/bridge/PhoneBridge';
import { localStore } from '~/kernel/storage/localStore';
import { text } from '../core/entity/fields';
import { EntityTableDefinition } from './EntityTableDefinition';
import { RealmUtils } from './RealmUtils';

/** One of the marks. Its reads and writes keep their order, whoever makes them. */
export interface DatabaseMark<T> {
  /** Null until `open` has ended. */
  read(): T | null;
  /** Resolves to whether the mark will survive a restart. */
  save(value: T | null): Promise<boolean>;
}

const TABLE = 'MARKS';
const SCHEME: DatabaseTable = {
  tableName: TABLE,
  fields: new EntityTableDefinition(TABLE, { id: { ...text, isKey: true }, value: text }).getFields(),
};
/** Present from the first write on, so that what local storage holds is taken over only once. */
const TAKEN_OVER = 'taken-over';
/** Earlier versions kept these in local storage. */
const EARLIER = ['d-schemes', 'database-clean', 'syncService', 'loaderQueue'];

const logger = makeLogger('database marks');

/**
 * What the app knows of the phone's database, stored in that database. Local storage would not do: if the web view is
 * killed, it goes back by half a minute or more, and emptied tables would count as complete.
 */
export class DatabaseMarksClass {
  readonly unfinishedClean = this.mark<readonly string[]>('database-clean');
  /** The id of the user whose data the phone holds; '' after a logout has removed them. */
  readonly owner = this.mark<string>('owner');
  private readonly values = new Map<string, unknown>();
  private opening: Promise<void> | undefined;
  private lastWrite: Promise<unknown> = Promise.resolve();
  private hasTable = false;

  constructor(
    private readonly getPlugin: () => PhoneDatabase | undefined = () => globalThis.phoneBridge?.realmDatabase,
    private readonly earlier: Pick<typeof localStore, 'remove'> & ((key: string) => unknown) = localStore,
  ) {}

  isOwnTable(name: string): boolean {
    return name === TABLE;
  }

  /** Rejects if the database cannot be read; another call tries again. */
  open(): Promise<void> {
    this.opening ??= this.readAll().catch((failure: unknown) => {
      this.opening = undefined;
      throw failure;
    });
    return this.opening;
  }

  mark<T>(name: string): DatabaseMark<T> {
    return {
      read: () => (this.values.get(name) ?? null) as T | null,
      save: (value) => this.save(name, value),
    };
  }

  /** Call it after the whole database was dropped. */
  async restore(): Promise<void> {
    this.hasTable = false;
    await this.inTurn(() => this.write([...this.values.keys()]));
  }

  /**
   * Notes that all tables but those named are to be emptied: a start that finds this note finishes the work. Returns
   * the tables to keep, which are fewer if an earlier clean has not ended.
   */
  async beginClean(kept: readonly string[]): Promise<readonly string[]> {
    await this.open();
    const earlier = this.unfinishedClean.read();
    const toKeep = earlier ? kept.filter((name) => earlier.includes(name)) : kept;
    if (!(await this.unfinishedClean.save(toKeep))) throw new Error('the clean could not be noted');
    return toKeep;
  }

  private async readAll(): Promise<void> {
    const plugin = this.getPlugin();
    if (!plugin) throw new Error('there is no database');
    const { tablesInfo } = await plugin.info();
    const rows = tablesInfo.some(({ type }) => type === TABLE) ? await plugin.read({ type: TABLE, query: [] }) : [];
    for (const { id, value } of rows)
      this.values.set(id as string, JSON.parse(RealmUtils.unescapeQuotes(value as string)));
    this.hasTable = rows.length > 0;
    if (this.hasTable) return;
    this.values.set(TAKEN_OVER, true);
    for (const name of EARLIER) this.values.set(name, this.earlier(name));
    await this.inTurn(() => this.write([]));
  }

  private async save(name: string, value: unknown): Promise<boolean> {
    this.values.set(name, value);
    return this.inTurn(() => this.write([name]));
  }

  /** Without its table, as after the drop of the database or a start with a full disk, all marks are written. */
  private async write(names: readonly string[]): Promise<void> {
    const plugin = this.getPlugin()!;
    if (!this.hasTable) await plugin.init([SCHEME]);
    const toRow = (id: string) => ({ id, value: RealmUtils.escapeQuotes(this.values.get(id) ?? null) });
    await plugin.create({ type: TABLE, objects: (this.hasTable ? names : [...this.values.keys()]).map(toRow) });
    if (this.hasTable) return;
    this.hasTable = true;
    for (const name of EARLIER) this.earlier.remove(name);
  }

  private inTurn(work: () => Promise<void>): Promise<boolean> {
    const done = this.lastWrite.then(work).then(
      () => true,
      (failure: unknown) => {
        logger.error('a mark could not be stored', failure);
        return false;
      },
    );
    this.lastWrite = done;
    return done;
  }
}

export const DatabaseMarks = new DatabaseMarksClass();
