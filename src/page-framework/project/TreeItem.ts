import type { EntityRef } from '~/vocabulary/EntityRef';

/** A project, folder, plan or task, or the row of a list that shows one. */
export interface TreeItem extends EntityRef {
  parentId?: string;
  parentType?: string;
  owner?: string;
  name?: string;
  escapedName?: string;
  archivedDate?: number | null;
  /** Set if the item comes from an external system, which makes it read-only. */
  odataId?: string;
}

/** The part of a text key that names the kind of item: projects and works, plans and folders, or tasks. */
export type ItemKind = 'work' | 'psd' | 'task';
