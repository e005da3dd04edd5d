import { ClientException } from '~/kernel/base/ClientException';
import type { DatabaseTable } from '~/kernel/bridge/PhoneBridge';
import { type DatabaseOptions, RealmDatabaseWrapper } from './RealmDatabaseWrapper';
import type { EmbeddedFields } from './RealmQueryDataPerformer';
import { ReplacedRows } from './ReplacedRows';
import type { TableDefinition } from './TableDefinition';

/** Collects the tables of the phone's database. */
export class DatabaseBuilder {
  private readonly schemes: DatabaseTable[] = [ReplacedRows.scheme];
  private readonly embedded: EmbeddedFields = new Map();

  addTable(definition: TableDefinition): this {
    const tableName = definition.getName();
    if (this.schemes.some((scheme) => scheme.tableName === tableName)) {
      throw new ClientException(`Table already added: ${tableName}`);
    }
    this.schemes.push({ tableName, fields: definition.getFields() });
    const embedded = definition.getEmbeddedFields();
    if (embedded) this.embedded.set(tableName, embedded);
    return this;
  }

  build(options?: DatabaseOptions): RealmDatabaseWrapper {
    return new RealmDatabaseWrapper(this.schemes, this.embedded, options);
  }
}
