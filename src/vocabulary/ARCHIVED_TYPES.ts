import { ObjectType } from './ObjectType';

/** The types that are archived rather than deleted. */
export const ARCHIVED_TYPES: ReadonlySet<string> = new Set([
  ObjectType.PROJECT,
  ObjectType.FOLDER,
  ObjectType.PLAN,
  ObjectType.ATTACHMENT,
  ObjectType.TASK,
  ObjectType.DOCUMENT,
]);
