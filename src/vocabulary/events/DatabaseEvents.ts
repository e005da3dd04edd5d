import { eventTable } from '../eventTable';

/** The phone's local database. Failures: the table and the reason; changes made while offline: {context, data}. */
export const DatabaseEvents = eventTable('database', {
  onInit: 'dbInit',
  onInitError: 'dbInitError',
  readError: 'dbReadError',
  writeError: 'dbWriteError',
  onDropDatabase: 'dbDrop',
  onDropTable: 'dbTableDrop',
  dropError: 'dbDropError',
  dropTableError: 'dbTableDropError',
  tooManyErrors: 'dbTooManyErrors',
  onDatabaseReady: 'dbReady',
  dbCorrupted: 'dbCorrupted',
  dbLocalCreated: 'dbLocalCreated',
  dbLocalUpdated: 'dbLocalUpdated',
  dbLocalDeleted: 'dbLocalDeleted',
});
