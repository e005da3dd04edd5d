import { ContainerModule, type ServiceIdentifier } from 'inversify';
import { CommonLogger } from '~/kernel/base/CommonLogger';
import { makeLogger } from '~/kernel/base/makeLogger';
import { AppConfig } from '~/kernel/config/AppConfig';
import { platform } from '~/kernel/base/platform';
import { DiContainer } from '~/kernel/injection/DiContainer';
import { awaitEntityUpdate } from '~/kernel/ports/awaitEntityUpdate';
import { isCopyCurrent } from '~/kernel/ports/isCopyCurrent';
import { endServerSession } from '~/kernel/ports/endServerSession';
import { getUnsentCreations } from '~/kernel/ports/getUnsentCreations';
import { getUnsentEdits } from '~/kernel/ports/getUnsentEdits';
import { hasUnsentChanges } from '~/kernel/ports/hasUnsentChanges';
import { hasUnsentChangesOf } from '~/kernel/ports/hasUnsentChangesOf';
import { PlatformRestService } from '~/server/rest/PlatformRestService';
import { RestService } from '~/server/rest/RestService';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { ContextGround } from '~/data/core/StandardContext';
import { BrowserCommands } from '~/data/queue/BrowserCommands';
import { CommandQueue } from '~/data/queue/CommandQueue';
import { CommandQueueWriteStrategy } from '~/data/queue/CommandQueueWriteStrategy';
import { FileQueueRepository } from '~/data/queue/FileQueueRepository';
import { LsQueueRepository } from '~/data/queue/LsQueueRepository';
import { OtherTabs } from '~/data/queue/OtherTabs';
import { ArchiveServiceClass } from '~/data/rest/ArchiveServiceClass';
import { QueryService } from '~/data/rest/QueryService';
import { ExtraInfoProvider } from '~/data/extra-info/ExtraInfoProvider';
import { PlatformSyncService } from '~/data/sync/PlatformSyncService';
import { SyncService } from '~/data/sync/SyncService';
import { UnSyncService } from '~/data/sync/UnSyncService';
import { ApplicationDiType } from '~/data/start/ApplicationDiType';
import { ApplicationState } from '~/access/ApplicationState';
import { PermissionCollection } from '~/access/PermissionCollection';
import { AssignmentUtils } from '~/entities/assignment/AssignmentUtils';
import { FormHooks } from '~/entities/hook/FormHooks';
import { inspectionRequestModule } from '~/entities/inspection-request/InspectionRequestAggregateRepository';
import { JobType } from '~/entities/job-type/JobType';
import { JobTypeService } from '~/entities/job-type/JobTypeService';
import { ProjectExtraInfoService } from '~/entities/project/ProjectExtraInfoService';
import { taskModule } from '~/entities/task/TaskAggregateRepository';
import { TaskExtraInfoService } from '~/entities/task/TaskExtraInfoService';
import { UserCollection } from '~/entities/user/UserCollection';
import { phoneLists } from '~/offline-store/storage/phoneLists';
import { Stream } from '~/offline-store/stream/Stream';
import { ObjectType } from '~/vocabulary/ObjectType';
import { type ContextRow, mainContexts, platformContexts, unsyncedContexts } from './contexts';

const QUERY_SERVICE = ApplicationDiType.IQueryService as ServiceIdentifier<QueryService>;

/** Puts the data side together. Loaded when somebody first asks for entities. */
export async function startData(): Promise<void> {
  const restService = new RestService();
  const platformRestService = new PlatformRestService();
  const archive = new ArchiveServiceClass(restService);
  const platformArchive = new ArchiveServiceClass(platformRestService);
  const queryService = new QueryService(platformRestService, 'query');
  DiContainer.load(
    taskModule,
    inspectionRequestModule,
    new ContainerModule(({ bind }) => void bind(QUERY_SERVICE).toConstantValue(queryService)),
  );

  const allRows = [...mainContexts, ...platformContexts, ...unsyncedContexts];
  const ofBrowser = new BrowserCommands();
  const simpleStore = platform.isNative
    ? new FileQueueRepository(phoneLists.commands)
    : new LsQueueRepository(ofBrowser);
  const tables = allRows.flatMap(({ table }) => table ?? []);
  const phone = platform.isNative ? await (await import('./openPhone')).openPhone(tables, simpleStore) : undefined;
  const queue = new CommandQueue(phone?.commands ?? simpleStore);

  const makeWriter: ContextGround['makeWriter'] = (description, api) => {
    const { name, writes = 'rest' } = description;
    if (phone && writes !== 'rest') return phone.makeWriter(description, api, queue);
    return writes === 'always queue'
      ? new CommandQueueWriteStrategy(api, name, queue, makeLogger(`${name}-command-queue`))
      : undefined;
  };
  const makeContexts = (rows: readonly ContextRow[], server: RestService) =>
    rows
      .filter(({ isOn }) => isOn?.() ?? true)
      .map((row) =>
        row.make({
          restService: server,
          archive: row.archive === 'platform' ? platformArchive : archive,
          makeWriter,
          makeOfflineReader: phone?.makeReader,
          database: phone?.database,
          missesEvents: server === platformRestService && !phone,
        }),
      );

  if (AppConfig.features.taskJobType) JobType.service = new JobTypeService(restService);
  const main = makeContexts(mainContexts, restService);
  const platformMembers = makeContexts(platformContexts, platformRestService);
  const unsynced = makeContexts(unsyncedContexts, platformRestService);
  for (const context of [...main, ...platformMembers, ...unsynced]) DomainContextProvider.addContext(context);

  PermissionCollection.applyQuery(DomainContextProvider.queryByType(ObjectType.PERMISSION));
  endServerSession.fill(() => DomainContextProvider.controllerByType(ObjectType.USER).logout());
  // After the contexts, which register how each command is sent.
  queue.install(platform.isNative ? undefined : new OtherTabs(ofBrowser));
  UserCollection.install();
  AssignmentUtils.install();
  FormHooks.install();

  // A database that did not open may still hold unsent changes.
  hasUnsentChanges.fill(() => platform.isNative && (!phone || queue.hasUnsent() || Stream.getQueue().length > 0));
  if (phone) hasUnsentChangesOf.fill((type) => phone.unsent.has(type));
  getUnsentCreations.fill(() => queue.getUnsentCreations());
  getUnsentEdits.fill((type) => queue.getEditedIds(type));

  const copies = phone?.startCopies(queue, [main, restService], [platformMembers, platformRestService]);
  const sync = new SyncService(main, restService, { localCopy: copies?.main });
  awaitEntityUpdate.fill(() => sync.awaitUpdate());
  isCopyCurrent.fill(() => copies?.main.isCurrent() ?? true);
  const platformSync = new PlatformSyncService(platformMembers, platformRestService, { localCopy: copies?.platform });

  // A failure of one of these is only logged: the contexts stay usable.
  const services: readonly [name: string, start: () => unknown][] = [
    ['application state', () => ApplicationState.onApplicationStarted()],
    ['sync', () => sync.start()],
    // A browser has no offline copy to bring up to date.
    ['platform sync', () => platform.isNative && platformSync.start()],
    ['contexts without sync', () => phone && new UnSyncService(unsynced).install()],
    ['events', () => Stream.startReceive()],
    ['project summaries', () => ExtraInfoProvider.add(new ProjectExtraInfoService(restService, phone?.database))],
    ['task summaries', () => ExtraInfoProvider.add(new TaskExtraInfoService(restService, phone?.database))],
  ];
  for (const [name, start] of services) {
    try {
      await start();
    } catch (error) {
      CommonLogger.error(`${name} could not be started`, error);
    }
  }
}
