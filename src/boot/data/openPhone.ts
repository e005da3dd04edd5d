import { makeLogger } from '~/kernel/base/makeLogger';
import { emptyDatabase } from '~/kernel/ports/emptyDatabase';
import type { BaseApiService } from '~/server/rest/BaseApiService';
import type { PlainItem } from '~/data/core/entity/PlainItem';
import type { ReadStrategy } from '~/data/core/ReadStrategy';
import type { Description } from '~/data/core/StandardContext';
import type { WriteStrategy } from '~/data/core/WriteStrategy';
import { DatabaseReadStrategy } from '~/data/local-db/DatabaseReadStrategy';
import type { TableDefinition } from '~/data/local-db/TableDefinition';
import type { CommandQueue } from '~/data/queue/CommandQueue';
import type { CommandStore } from '~/data/queue/CommandStore';
import { DatabaseCommandQueueWriteStrategy } from '~/data/queue/DatabaseCommandQueueWriteStrategy';
import { openDatabase } from './openDatabase';
import { type Served, startCopies } from './startCopies';

/**
 * What the data side of a phone has beside that of a browser, which never loads this code. Undefined without a sound
 * database.
 */
export async function openPhone(tables: readonly TableDefinition[], refuge: CommandStore) {
  const opening = openDatabase(tables, refuge);
  // The start may be under way while another user logs in. His purge must not overtake it.
  emptyDatabase.fill(async () => (await opening)?.database.cleanDatabase() ?? true);
  const opened = await opening;
  if (!opened) return undefined;
  const { database, commands, unsent } = opened;
  return {
    database,
    commands,
    unsent,

    makeWriter({ name }: Description, api: BaseApiService<PlainItem>, queue: CommandQueue): WriteStrategy {
      return new DatabaseCommandQueueWriteStrategy(api, name, queue, database, makeLogger(`${name}-command-queue`));
    },

    makeReader: (description: Description, online: ReadStrategy): ReadStrategy | undefined =>
      description.withOffline === false ? undefined : new DatabaseReadStrategy(description, online, database, unsent),

    startCopies: (queue: CommandQueue, mainServer: Served, platformServer: Served) =>
      startCopies(opened, queue, mainServer, platformServer),
  };
}
