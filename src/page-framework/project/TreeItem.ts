import type { EntityRef } from '~/vocabulary/EntityRef';

/** A project, folder, plan or task, or the row of a list that shows one. */
export interface TreeItem extends EntityRef {
  parentId?: string;
  parentType?: string;
  owner?: string;
  name?: string;
  escapedName?: string;
  archivedDate?: number | null;
  /** Of an item that an outside system keeps. */
  odataId?: string;
}

/** The group of texts that speaks of items: projects and works, plans and folders, tasks. */
export type ItemKind = 'work' | 'psd' | 'task';
