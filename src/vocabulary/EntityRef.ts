import type { ObjectType } from './ObjectType';

/** Names an entity and its place in the tree of projects: enough to build its path and to check a right on it. */
export interface EntityRef {
  id: string;
  type: ObjectType;
  /** The path of its parents, "/p1:PROJECT/f1:FOLDER". Missing for an entity outside the tree. */
  ancestry?: string;
}
