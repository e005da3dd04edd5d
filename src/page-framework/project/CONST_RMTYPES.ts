import { CollectionsConsts } from '~/offline-store/CollectionsConsts';

const { CONST_RMTYPE_NOREMOVE, CONST_RMTYPE_PROCESS, CONST_RMTYPE_REMOVE } = CollectionsConsts.PROJECT;

/** The `isRemoved` of a row: it is there, its request is under way, it is removed. */
export const CONST_RMTYPES = { CONST_RMTYPE_NOREMOVE, CONST_RMTYPE_PROCESS, CONST_RMTYPE_REMOVE };
