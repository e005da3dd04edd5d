import { ObjectType } from '~/vocabulary/ObjectType';

/** The kinds that share `ProjectsCollection`, parents first. */
export const TREE_KINDS: readonly string[] = [ObjectType.PROJECT, ObjectType.FOLDER, ObjectType.PLAN];
