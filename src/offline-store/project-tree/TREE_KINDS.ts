import { ObjectType } from '~/vocabulary/ObjectType';

/** They share one collection. Parents first. */
export const TREE_KINDS: readonly string[] = [ObjectType.PROJECT, ObjectType.FOLDER, ObjectType.PLAN];
