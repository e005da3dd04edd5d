import type { DatabaseTable } from '~/kernel/bridge/PhoneBridge';
import { CommonLogger } from '~/kernel/base/CommonLogger';
import { DatabaseFieldType } from './DatabaseFieldType';
import { DatabaseFieldValueType } from './DatabaseFieldValueType';
import type { LinkColumn } from './RealmUtils';

interface Columns {
  all: ReadonlySet<string>;
  texts: ReadonlySet<string>;
  /** The columns that hold neither text nor a link, each with its `DatabaseFieldValueType`. */
  others: readonly (readonly [name: string, valueType: string])[];
  links: readonly LinkColumn[];
}

const NONE: Columns = { all: new Set(), texts: new Set(), others: [], links: [] };

/** The column names of each table, by which values are fitted to the columns. */
export class SchemeStorage {
  private readonly tables = new Map<string, Columns>();

  applyScheme(tables: readonly DatabaseTable[]): void {
    for (const { tableName, fields } of tables) {
      const texts = fields.filter(({ valueType }) => valueType === DatabaseFieldValueType.STRING);
      const [all, ofTexts] = [fields, texts].map((columns) => new Set(columns.map(({ name }) => name)));
      const links = fields
        .filter(({ type }) => type === DatabaseFieldType.LINK)
        .map(({ name, valueType }) => ({ field: name, relatedTable: valueType }));
      const others = fields
        .filter(({ name, type }) => type !== DatabaseFieldType.LINK && !ofTexts!.has(name))
        .map(({ name, valueType }) => [name, valueType] as const);
      this.tables.set(tableName, { all: all!, texts: ofTexts!, others, links });
    }
  }

  getFields(table: string): ReadonlySet<string> {
    return this.find(table).all;
  }

  getStringFields(table: string): ReadonlySet<string> {
    return this.find(table).texts;
  }

  getOtherFields(table: string): Columns['others'] {
    return this.find(table).others;
  }

  getLinks(table: string): readonly LinkColumn[] {
    return this.find(table).links;
  }

  private find(table: string): Columns {
    const columns = this.tables.get(table);
    if (!columns) CommonLogger.warn(`not found fields for table ${table}`);
    return columns ?? NONE;
  }
}
