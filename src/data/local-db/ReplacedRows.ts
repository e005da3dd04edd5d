import type { DatabaseRow, DatabaseTable, PhoneDatabase } from '~/kernel/bridge/PhoneBridge';
import { Operators } from '../core/specification/Operators';
import { text } from '../core/entity/fields';
import { EntityTableDefinition } from './EntityTableDefinition';
import { RealmUtils } from './RealmUtils';

const TABLE = 'REPLACED_ROWS';

/** Earlier versions of the app have stored rows without escaping them. */
const parseRow = (stored: string) =>
  JSON.parse(stored.startsWith('{"') ? stored : RealmUtils.unescapeQuotes(stored)) as DatabaseRow;

const isIn = (values: readonly unknown[], property = 'id') => [
  { operator: Operators.ANY_OF.type!, property, value: values },
];

/**
 * Empties columns for which the phone's database takes no null: the row is deleted and made again without them. It is
 * kept in a table of its own meanwhile, so that an app that is killed in between finishes at its next start.
 */
export class ReplacedRows {
  static readonly scheme: DatabaseTable = {
    tableName: TABLE,
    fields: new EntityTableDefinition(TABLE, { id: { ...text, isKey: true }, table: text, row: text }).getFields(),
  };

  /** A write has failed, and rows are missing from their table. */
  private isUnfinished = false;

  constructor(private readonly getPlugin: () => PhoneDatabase) {}

  async empty(table: string, columnsById: ReadonlyMap<unknown, readonly string[]>): Promise<void> {
    const stored = await this.getPlugin().read({ type: table, query: isIn([...columnsById.keys()]) });
    const rows = stored.flatMap((row) => {
      const names = columnsById.get(row.id)!.filter((name) => (row[name] ?? null) !== null);
      if (!names.length) return [];
      const kept = Object.entries(row).filter(([name, value]) => value !== null && !names.includes(name));
      return [Object.fromEntries(kept)];
    });
    if (!rows.length) return;
    const objects = rows.map((row) => ({ id: `${table} ${String(row.id)}`, table, row: RealmUtils.escapeQuotes(row) }));
    try {
      await this.getPlugin().create({ type: TABLE, objects });
      await this.replace(table, rows);
    } catch (error) {
      // During the write, they must not count as unfinished: a write to another table would put back their former
      // values.
      this.isUnfinished = true;
      throw error;
    }
  }

  /** Writes and removes a row of its own. */
  async tryOut(): Promise<void> {
    const id = 'try';
    await this.getPlugin().create({ type: TABLE, objects: [{ id }] });
    await this.getPlugin().delete({ type: TABLE, query: isIn([id]) });
  }

  /** Call it before each write: a row that came back later would undo that write. */
  async repair(): Promise<void> {
    if (this.isUnfinished) await this.finish();
  }

  /**
   * For the start, when the app may have been killed in between. An update of the app may have dropped tables since:
   * their rows would no longer fit, and are downloaded again.
   */
  async finish(dropped: readonly string[] = []): Promise<void> {
    this.isUnfinished = true;
    if (dropped.length) await this.getPlugin().delete({ type: TABLE, query: isIn(dropped, 'table') });
    const byTable = new Map<string, DatabaseRow[]>();
    for (const { table, row } of await this.getPlugin().read({ type: TABLE, query: [] })) {
      if (!row) continue;
      const rows = byTable.get(table as string) ?? [];
      byTable.set(table as string, [...rows, parseRow(row as string)]);
    }
    for (const [table, rows] of byTable) await this.replace(table, rows);
    this.isUnfinished = false;
  }

  private async replace(table: string, rows: readonly DatabaseRow[]): Promise<void> {
    const plugin = this.getPlugin();
    await plugin.delete({ type: table, query: isIn(rows.map(({ id }) => id)) });
    await plugin.create({ type: table, objects: rows });
    await plugin.delete({ type: TABLE, query: isIn(rows.map(({ id }) => `${table} ${String(id)}`)) });
  }
}
