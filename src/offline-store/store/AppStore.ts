import { StoreMode } from '~/vocabulary/StoreMode';
import type { DataProcessor } from './pulls/DataProcessor';
import { StoreModeController } from './modes/StoreModeController';
import { StoreModelController } from './modes/StoreModelController';

type Request<Name extends Exclude<keyof DataProcessor, 'name'>> = Parameters<DataProcessor[Name]>[0];

/** The facade of the older store. Its mode decides whether the results include archived items. */
export const AppStore = {
  CONST: { MODE: StoreMode },

  setMode: (mode: StoreMode) => StoreModeController.setMode(mode),
  getMode: () => StoreModeController.getMode(),
  isRestoreMode: () => StoreModeController.getMode() === StoreMode.RESTORE,
  isMainMode: () => StoreModeController.getMode() === StoreMode.MAIN,

  getProjects: (request: Request<'getProjects'>) => StoreModelController.execute('getProjects', [request]),
  getProjectTasks: (request: Request<'getProjectTasks'>) => StoreModelController.execute('getProjectTasks', [request]),
  getProjectAttachments: (request: Request<'getProjectAttachments'>) =>
    StoreModelController.execute('getProjectAttachments', [request]),
  getTaskAttachments: (request: Request<'getTaskAttachments'>) =>
    StoreModelController.execute('getTaskAttachments', [request]),
  getTaskComments: (request: Request<'getTaskComments'>) => StoreModelController.execute('getTaskComments', [request]),
  getEntity: (request: Request<'getEntity'>) => StoreModelController.execute('getEntity', [request]),
  /** Looks in memory only; never asks the server. */
  getEntitySync: (request: Request<'getEntitySync'>) => StoreModelController.execute('getEntitySync', [request]),
  walkInEntitiesSync: (request: Request<'walkInEntitiesSync'>) =>
    StoreModelController.execute('walkInEntitiesSync', [request]),
  /** The direct children of an item, found through an index. */
  getChildrenSync: (request: Request<'getChildrenSync'>) =>
    StoreModelController.execute('getChildrenSync', [request]) ?? [],
  havePermissionSync: (request: Request<'havePermissionSync'>) =>
    StoreModelController.execute('havePermissionSync', [request]) ?? false,
  /** Fetches archived items. Does nothing in the main mode. */
  loadData: (request: Request<'loadData'>) => StoreModelController.execute('loadData', [request]),
};
