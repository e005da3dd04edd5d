import { Broadcast } from '~/kernel/base/Broadcast';
import { emptyDatabase } from '~/kernel/ports/emptyDatabase';
import type { RestService } from '~/server/rest/RestService';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { OpenSession } from '~/server/session/OpenSession';
import { Acl } from '~/access/Acl';
import { rightOf } from '~/access/rightOf';
import type { AbstractContext } from '~/data/core/AbstractContext';
import type { CommandQueue } from '~/data/queue/CommandQueue';
import { DatabaseCopy } from '~/data/sync/DatabaseCopy';
import { DatabaseService } from '~/data/sync/DatabaseService';
import { DownloadProgress } from '~/data/sync/DownloadProgress';
import { LsStoredCollection } from '~/data/sync/LsStoredCollection';
import { SyncProgressChecker } from '~/data/sync/SyncProgressChecker';
import { drawSyncProgress } from '~/components/sync/drawSyncProgress';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import type { ObjectType } from '~/vocabulary/ObjectType';
import { SyncServiceName } from '~/vocabulary/SyncServiceName';
import type { OpenedDatabase } from './openDatabase';

export type Served = [contexts: readonly AbstractContext[], server: RestService];

/** Makes the phone's copies of what both servers have, and shows the user how far they are. */
export function startCopies(
  { database, commands, unsent, dropped }: OpenedDatabase,
  queue: CommandQueue,
  mainServer: Served,
  platformServer: Served,
): Record<'main' | 'platform', DatabaseCopy> {
  const checker = new SyncProgressChecker(Broadcast, () => [main, platform].flatMap((copy) => copy.getMissingTypes()));
  checker.install();
  drawSyncProgress(checker);

  const service = new DatabaseService(database, commands);
  const { marks } = database;
  const parts = {
    service,
    unsent,
    commandQueue: queue,
    checker,
    mayRead: (type: string, path: string) => Acl.hasAccessByPath(rightOf(type as ObjectType, 'read'), path),
    progress: new DownloadProgress(marks.mark('syncService')),
    queue: new LsStoredCollection<never>(marks.mark('loaderQueue')),
  };
  const main = new DatabaseCopy(...mainServer, parts);
  const platform = new DatabaseCopy(...platformServer, { ...parts, name: SyncServiceName.PLATFORM });
  for (const copy of [main, platform]) copy.reloadContexts(dropped);
  void database.keepScheme();

  // The connection counts as lost until it has been checked.
  Broadcast.one(OnlineCheckEvents.checked, () => {
    if (OpenSession.isOpen() && !OnlineCheck.isOnline()) checker.onOfflineStart();
  });
  void OnlineCheck.check();

  emptyDatabase.fill(async () => {
    // A purge that began before this start has raised its events too early for the copies.
    for (const copy of [main, platform]) copy.forget();
    // The queue may have been stopped in the middle of its own work.
    const isCleared = await queue.clear().then(
      () => true,
      () => false,
    );
    return (await database.cleanDatabase()) && isCleared;
  });
  return { main, platform };
}
