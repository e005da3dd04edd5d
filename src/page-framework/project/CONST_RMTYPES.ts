import { CollectionsConsts } from '~/offline-store/CollectionsConsts';

const { CONST_RMTYPE_NOREMOVE, CONST_RMTYPE_PROCESS, CONST_RMTYPE_REMOVE } = CollectionsConsts.PROJECT;

/** The values of a row's `isRemoved`: not removed, request running, removed. */
export const CONST_RMTYPES = { CONST_RMTYPE_NOREMOVE, CONST_RMTYPE_PROCESS, CONST_RMTYPE_REMOVE };
