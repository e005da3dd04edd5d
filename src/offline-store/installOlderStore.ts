import { StoreMode } from '~/vocabulary/StoreMode';
import { AttachmentsCollection } from './collections/AttachmentsCollection';
import { BimCollection } from './collections/BimCollection';
import { OfflinePermissionCollection } from './collections/OfflinePermissionCollection';
import { ProjectTasks } from './collections/ProjectTasks';
import { RoleCollection } from './collections/RoleCollection';
import { TaskComment } from './collections/TaskComment';
import { MainCollections } from './store/MainCollections';
import { ProjectsLoading } from './store/ProjectsLoading';
import { pullProcessors } from './store/PullDataProcessors';
import { Pulls } from './store/Pulls';
import { StoreModeController } from './store/StoreModeController';
import { StoreModelController } from './store/StoreModelController';

const collections = [
  OfflinePermissionCollection,
  RoleCollection,
  BimCollection,
  ProjectTasks,
  TaskComment,
  AttachmentsCollection,
];

/** Brings the older store to life: its mode, who answers in which mode, the collections, and the load that fills them. */
export function installOlderStore(): void {
  StoreModeController.install();
  StoreModelController.registerDataProcessor(StoreMode.MAIN, {
    name: 'store#mainModeProcessor',
    getEntitySync: ({ id, type }) => MainCollections.getEntity(id, type),
    loadData: ({ onLoaded }) => onLoaded?.(),
    processPullData: (kind, record) => pullProcessors.main.process(kind, record),
  });
  for (const collection of collections) collection.install();
  Pulls.install();
  ProjectsLoading.bindCommands((commands) => Pulls.startCommands(commands));
  ProjectsLoading.install();
}
