import { busEvent, eventTable } from '../eventTable';

/** A write that this device made while offline. */
interface LocalWrite<Data> {
  /** The entity type. */
  context: string;
  data: Data;
}

type Row = { id: string; [field: string]: unknown };

export const DatabaseEvents = eventTable('database', {
  onInit: busEvent<[scheme: readonly unknown[]]>('dbInit'),
  onInitError: busEvent<[scheme: readonly unknown[], reason: unknown]>('dbInitError'),
  readError: busEvent<[table: unknown, reason: unknown, kind?: 'JSON_ERROR']>('dbReadError'),
  /** The adapter raises the first form, a write strategy the second. */
  writeError: busEvent<
    [table: unknown, reason: unknown] | [error: unknown, action: 'create' | 'update' | 'remove', written: unknown]
  >('dbWriteError'),
  onDropDatabase: busEvent<[answer: unknown]>('dbDrop'),
  onDropTable: busEvent<[tableNames: readonly string[]]>('dbTableDrop'),
  dropError: busEvent<[reason: unknown]>('dbDropError'),
  dropTableError: busEvent<[table: unknown, reason: unknown]>('dbTableDropError'),
  tooManyErrors: busEvent<[count: number]>('dbTooManyErrors'),
  onDatabaseReady: busEvent<[nothing: null]>('dbReady'),
  dbCorrupted: busEvent<[nothing: null]>(),
  dbLocalCreated: busEvent<[write: LocalWrite<Row>]>(),
  dbLocalUpdated: busEvent<[write: LocalWrite<Row>]>(),
  dbLocalDeleted: busEvent<[write: LocalWrite<readonly string[]>]>(),
});
