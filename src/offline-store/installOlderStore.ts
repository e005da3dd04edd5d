import { Typing } from '~/kernel/dom/Typing';
import { awaitStoreUpdate } from '~/kernel/ports/awaitStoreUpdate';
import { getKnownAncestors, type KnownEntity } from '~/kernel/ports/getKnownAncestors';
import { app } from '~/kernel/start/app';
import { ObjectType } from '~/vocabulary/ObjectType';
import { Archive } from './archive/Archive';
import { AnnotationCollection } from './collections/AnnotationCollection';
import { AssignmentsCollection } from './collections/AssignmentsCollection';
import { AttachmentsCollection } from './collections/AttachmentsCollection';
import { BaseCollectionStorage } from './collections/BaseCollectionStorage';
import { BimCollection } from './collections/BimCollection';
import { CategoryCollection } from './collections/CategoryCollection';
import { ContractsCollection } from './collections/ContractsCollection';
import { endSessionOfDeletedUser } from './collections/endSessionOfDeletedUser';
import { FavoriteCollection } from './collections/FavoriteCollection';
import { JobTypesCollection } from './collections/JobTypesCollection';
import { OfflinePermissionCollection } from './collections/OfflinePermissionCollection';
import { OfflineUserCollection } from './collections/OfflineUserCollection';
import { OrgCollection } from './collections/OrgCollection';
import { ProjectsCount } from './collections/ProjectsCount';
import { ProjectTasks } from './collections/ProjectTasks';
import { RoleCollection } from './collections/RoleCollection';
import { SheetCollection } from './collections/SheetCollection';
import { SheetRelationsCollection } from './collections/SheetRelationsCollection';
import { TaskComment } from './collections/TaskComment';
import { DeviceDataAge } from './ms-project/DeviceDataAge';
import { MspTasksCollection } from './ms-project/MspTasksCollection';
import { ProjectEntries } from './project-tree/ProjectEntries';
import { ProjectsCollection } from './project-tree/ProjectsCollection';
import { ProjectSeparate } from './project-tree/ProjectSeparate';
import { StoreDetector } from './storage/StoreDetector';
import { ProjectsLoading } from './store/pulls/ProjectsLoading';
import { Pulls } from './store/pulls/Pulls';
import { registerDataProcessors } from './store/pulls/registerDataProcessors';
import { registerPullProcessors } from './store/pulls/registerPullProcessors';
import { SyncEntityTree } from './store/SyncEntityTree';

const collections = [
  ...[OfflinePermissionCollection, OfflineUserCollection, OrgCollection, RoleCollection, AssignmentsCollection],
  ...[ContractsCollection, JobTypesCollection, CategoryCollection],
  ...[SheetCollection, SheetRelationsCollection, AnnotationCollection, BimCollection],
  ...[MspTasksCollection, ProjectTasks, TaskComment, AttachmentsCollection],
];

function installTree(): void {
  ProjectsCollection.install([
    AnnotationCollection,
    BimCollection,
    SheetCollection,
    SheetRelationsCollection,
    ProjectTasks,
    TaskComment,
    FavoriteCollection,
    { cleanRemoved: ProjectsCount.updateProjectTotalCounts },
  ]);
  ProjectSeparate.setWalkToRoot((id, visit) => ProjectsCollection.walkToRoot(id, visit));
  ProjectEntries.install();
  ProjectsCount.install();
  // For debugging in the browser's console.
  if (import.meta.env.DEV) Object.assign(globalThis, { pq: ProjectsCollection });
}

function installFavorites(): void {
  FavoriteCollection.install();
  FavoriteCollection.FavoriteCheckToExistsByType(ObjectType.PROJECT, (id) => ProjectsCollection.isExist(id));
  FavoriteCollection.FavoriteCheckToExistsByType(ObjectType.PLAN, (id) => ProjectsCollection.isExist(id));
  FavoriteCollection.FavoriteCheckToExistsByType(ObjectType.TASK, (id) => ProjectTasks.isExist(id));
}

function findAncestors(id: string, kind: string): KnownEntity[] {
  const found: KnownEntity[] = [];
  SyncEntityTree.walkToRoot(id, kind, (item) => found.push(item as KnownEntity));
  return found;
}

/** Installs the collections, the processors of both modes, and the load that fills the store. */
export function installOlderStore(): void {
  app('collection-storage', BaseCollectionStorage);
  installTree();
  installFavorites();
  for (const collection of collections) collection.install();
  Archive.install();
  registerDataProcessors();
  registerPullProcessors(collections);
  getKnownAncestors.fill(findAncestors);
  endSessionOfDeletedUser();
  DeviceDataAge.install();
  Pulls.install();
  awaitStoreUpdate.fill(() => Pulls.awaitUpdate());
  ProjectsLoading.bindCommands({ hold: () => Pulls.hold(), process: (commands) => Pulls.startCommands(commands) });
  StoreDetector.install();
  Typing.install();
  ProjectsLoading.install();
}
