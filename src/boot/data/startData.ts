import { ContainerModule, type ServiceIdentifier } from 'inversify';
import { CommonLogger } from '~/kernel/base/CommonLogger';
import { DiContainer } from '~/kernel/injection/DiContainer';
import { endServerSession } from '~/kernel/ports/endServerSession';
import { PlatformRestService } from '~/server/rest/PlatformRestService';
import { RestService } from '~/server/rest/RestService';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { ContextGround } from '~/data/core/StandardContext';
import { ArchiveServiceClass } from '~/data/rest/ArchiveServiceClass';
import { QueryService } from '~/data/rest/QueryService';
import { ApplicationDiType } from '~/data/start/ApplicationDiType';
import { ApplicationState } from '~/access/ApplicationState';
import { PermissionCollection } from '~/access/PermissionCollection';
import { AssignmentUtils } from '~/entities/assignment/AssignmentUtils';
import { UserCollection } from '~/entities/user/UserCollection';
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
  DiContainer.load(new ContainerModule(({ bind }) => void bind(QUERY_SERVICE).toConstantValue(queryService)));

  const makeContexts = (rows: readonly ContextRow[], ground: Pick<ContextGround, 'restService'>) =>
    rows
      .filter(({ isOn }) => isOn?.() ?? true)
      .map((row) => row.make({ ...ground, archive: row.archive === 'platform' ? platformArchive : archive }));

  const main = makeContexts(mainContexts, { restService });
  const platform = makeContexts(platformContexts, { restService: platformRestService });
  const unsynced = makeContexts(unsyncedContexts, { restService: platformRestService });
  for (const context of [...main, ...platform, ...unsynced]) DomainContextProvider.addContext(context);

  PermissionCollection.applyQuery(DomainContextProvider.queryByType(ObjectType.PERMISSION));
  endServerSession.fill(() => DomainContextProvider.controllerByType(ObjectType.USER).logout());
  UserCollection.install();
  AssignmentUtils.install();

  // These may fail without taking the entities with them.
  const services: readonly [name: string, start: () => unknown][] = [
    ['application state', () => ApplicationState.onApplicationStarted()],
  ];
  for (const [name, start] of services) {
    try {
      await start();
    } catch (error) {
      CommonLogger.error(`${name} could not be started`, error);
    }
  }
}
