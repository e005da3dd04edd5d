import isEqual from 'fast-deep-equal';
import type { DatabaseTable } from '~/kernel/bridge/PhoneBridge';
import { Broadcast } from '~/kernel/base/Broadcast';
import { makeLogger } from '~/kernel/base/makeLogger';
import { Helper } from '~/kernel/Helper';
import { DatabaseEvents } from '~/vocabulary/events/DatabaseEvents';
import type { RealmDatabaseWrapper } from './RealmDatabaseWrapper';
import type { TableStorage } from './TableStorage';

const logger = makeLogger('realm scheme service');

interface Options {
  isIOS?: boolean;
  /** Saves what must outlive the tables of these names. Nothing is dropped if it rejects. */
  beforeDrop?: (names: readonly string[]) => Promise<void>;
}

/** Drops the tables whose definition an update of the app has changed: the phone cannot convert them. */
export class RealmSchemeService {
  constructor(
    private readonly storage: Pick<TableStorage, 'get' | 'save'>,
    private readonly database: Pick<RealmDatabaseWrapper, 'info' | 'drop' | 'dropTable'>,
    private readonly options: Options = {},
    private readonly bus = Broadcast,
  ) {}

  saveScheme(scheme: readonly DatabaseTable[]): Promise<void> {
    return this.storage.save(scheme);
  }

  isKept(scheme: readonly DatabaseTable[]): boolean {
    return isEqual(this.storage.get(), scheme);
  }

  /**
   * Returns the names of the tables whose rows are gone. Until `saveScheme` is called, each start returns them again.
   */
  async dropChangedTables(scheme: readonly DatabaseTable[]): Promise<string[]> {
    const { isIOS = Helper.isIOS, beforeDrop } = this.options;
    const present = new Set((await this.database.info()).tablesInfo.map(({ type }) => type));
    const stored = this.storage.get();
    const known = new Map(stored?.map(({ tableName, fields }) => [tableName, fields]));
    const lost = [...known.keys()].filter((name) => !present.has(name));
    const current = new Map(scheme.map(({ tableName, fields }) => [tableName, fields]));
    const isRemoved = (name: string) => !current.has(name);
    const isChanged = (name: string) => !isRemoved(name) && !isEqual(known.get(name), current.get(name));
    // Without a stored scheme, nothing is known of the tables that are there.
    const candidates = stored ? [...known.keys()].filter((name) => present.has(name)) : [...present];
    const outdated = [...candidates.filter(isRemoved), ...candidates.filter(isChanged)];
    if (!outdated.length) return this.noteGone(lost, scheme);

    const toDrop = isIOS ? [...present] : outdated;
    await beforeDrop?.(toDrop);
    const dropped = isIOS ? await this.dropAll(toDrop) : await this.dropEach(toDrop);
    this.bus.trig(DatabaseEvents.onDropTable, dropped);
    logger.info('dropped tables', dropped);
    // Nothing is stored after a failed drop, so that the next start tries it again.
    return dropped.length ? this.noteGone([...dropped, ...lost], scheme) : lost;
  }

  /**
   * Stored without their columns, the tables count as changed at the next start, whatever version of the app that is.
   */
  private async noteGone(names: string[], scheme: readonly DatabaseTable[]): Promise<string[]> {
    await this.saveScheme(scheme.map((table) => (names.includes(table.tableName) ? { ...table, fields: [] } : table)));
    return names;
  }

  /** On an iPhone a table with changed columns can only go together with all others. */
  private async dropAll(names: string[]): Promise<string[]> {
    try {
      await this.database.drop();
      return names;
    } catch (error) {
      logger.error('the database could not be dropped', error);
      return [];
    }
  }

  private async dropEach(names: readonly string[]): Promise<string[]> {
    for (const name of names) {
      await this.database
        .dropTable(name)
        .catch((error: unknown) => logger.error('a table was not dropped', name, error));
    }
    return [...names];
  }
}
