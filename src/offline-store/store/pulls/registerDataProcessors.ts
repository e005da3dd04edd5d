/*
 * Gives the store controller one object of functions for each of the two modes. Both share the
 * permission check and take their getters from a pair of modules, but they differ in how data is
 * loaded and in which set of pull processors receives a change record.
 */
import { Acl } from '~/access/Acl';
import { StoreMode } from '~/vocabulary/StoreMode';
import { Archive } from '../../archive/Archive';
import type { PermissionRequest } from './DataProcessor';
import { MainModeEntityGetter } from '../modes/MainModeEntityGetter';
import { MainModeListGetter } from '../modes/MainModeListGetter';
import { pullProcessors } from './PullDataProcessors';
import { RestoreModeEntityGetter } from '../modes/RestoreModeEntityGetter';
import { RestoreModeListGetter } from '../modes/RestoreModeListGetter';
import { StoreModelController } from '../modes/StoreModelController';

/** `Acl` looks the item up through the store, so one function serves both modes. */
const havePermission = ({ action, id, type }: PermissionRequest) => Acl.hasAccess(action, id, type);

/** Registers the store's implementation for each mode. */
export function registerDataProcessors(): void {
  StoreModelController.registerDataProcessor(StoreMode.MAIN, {
    name: 'store#mainModeProcessor',
    ...MainModeEntityGetter,
    ...MainModeListGetter,
    havePermissionSync: havePermission,
    // Starts no load: it calls `onLoaded` synchronously, before `loadData` returns.
    loadData: ({ onLoaded }) => onLoaded?.(),
    // The processor is looked up by kind at each call, so kinds may be registered after this
    // function has run.
    processPullData: (kind, record) => pullProcessors.main.process(kind, record),
  });
  StoreModelController.registerDataProcessor(StoreMode.RESTORE, {
    name: 'store#archiveModeProcessor',
    ...RestoreModeEntityGetter,
    ...RestoreModeListGetter,
    havePermissionSync: havePermission,
    loadData: (query) => Archive.loadData(query),
    processPullData: (kind, record) => pullProcessors.archive.process(kind, record),
  });
}
