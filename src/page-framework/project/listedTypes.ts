import { ObjectType } from '~/vocabulary/ObjectType';

/** Which types to list. Types other than project, folder and plan are ignored. */
export type ListedTypes = Readonly<Partial<Record<string, boolean>>>;

/** The flagged types in the order in which lists show them. */
export const listedTypes = (types: ListedTypes): ObjectType[] =>
  [ObjectType.PROJECT, ObjectType.FOLDER, ObjectType.PLAN].filter((type) => types[type]);
