import { ObjectType } from '~/vocabulary/ObjectType';

/** Flags by type. Others than those of the project tree are ignored. */
export type ListedTypes = Readonly<Partial<Record<string, boolean>>>;

/** The flagged types in the order in which lists show them. */
export const listedTypes = (types: ListedTypes): ObjectType[] =>
  [ObjectType.PROJECT, ObjectType.FOLDER, ObjectType.PLAN].filter((type) => types[type]);
