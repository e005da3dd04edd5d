import { CommonLogger } from '~/kernel/base/CommonLogger';
import { DatabaseBuilder } from '~/data/local-db/DatabaseBuilder';
import type { DatabaseOptions, RealmDatabaseWrapper } from '~/data/local-db/RealmDatabaseWrapper';
import type { TableDefinition } from '~/data/local-db/TableDefinition';
import { CommandQueueTableDefinition } from '~/data/queue/CommandQueueTableDefinition';
import { CommandQueueTableName } from '~/data/queue/CommandQueueTableName';
import type { CommandStore } from '~/data/queue/CommandStore';
import { DatabaseCommandQueueRepository } from '~/data/queue/DatabaseCommandQueueRepository';
import { copyCommands, moveCommands } from '~/data/queue/moveCommands';
import { storeWholeLists } from '~/data/queue/storeWholeLists';
import { UnsentChanges } from '~/data/queue/UnsentChanges';

export interface OpenedDatabase {
  database: RealmDatabaseWrapper;
  commands: DatabaseCommandQueueRepository;
  unsent: UnsentChanges;
  /** The tables whose rows have to be downloaded again. */
  dropped: readonly string[];
}

/**
 * Converts the commands of earlier versions, which named positions in lists. Runs only once: in later commands, a
 * number in a path is the name of a record's field.
 */
async function upgradeCommands(database: RealmDatabaseWrapper, commands: CommandStore): Promise<void> {
  const isDone = database.marks.mark<boolean>('whole-lists');
  if (isDone.read()) return;
  try {
    await storeWholeLists(commands, database);
    await isDone.save(true);
  } catch (error) {
    CommonLogger.error('earlier commands were not converted', error);
  }
}

/**
 * Opens the phone's database and finishes what a killed app has left half done. Without a sound database it returns
 * undefined: the app then works online only, until its next start.
 *
 * `refuge` keeps the unsent changes of such a run, and those of a command table that an update of the app replaces.
 */
export async function openDatabase(
  tables: readonly TableDefinition[],
  refuge: CommandStore,
  options: DatabaseOptions = {},
): Promise<OpenedDatabase | undefined> {
  const builder = new DatabaseBuilder().addTable(new CommandQueueTableDefinition());
  for (const table of tables) builder.addTable(table);
  const database = builder.build({
    ...options,
    async beforeDrop(names, opened) {
      if (names.includes(CommandQueueTableName)) await copyCommands(new DatabaseCommandQueueRepository(opened), refuge);
    },
  });
  try {
    const dropped = await database.init();
    const commands = new DatabaseCommandQueueRepository(database);
    const unsent = new UnsentChanges(commands, database);
    await moveCommands(refuge, commands);
    await upgradeCommands(database, commands);
    await unsent.writeAllRows();
    return { database, commands, unsent, dropped };
  } catch (error) {
    CommonLogger.error('the phone works without its database', error);
    return undefined;
  }
}
