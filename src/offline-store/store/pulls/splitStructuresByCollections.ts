/*
 * Sorts a mixed list of records into one list for each load key, using a fixed table from type to
 * key. Several types can share a list: a project, a folder and a task give two records under
 * `projects` and one under `tasks`.
 */
import { getOrCreate } from '~/kernel/values/getOrCreate';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { StoreItem } from '../../storage/StoreItem';
import type { LoadKey } from './LoadKey';

const KEYS: Readonly<Record<string, LoadKey>> = {
  [ObjectType.PROJECT]: 'projects',
  [ObjectType.FOLDER]: 'projects',
  [ObjectType.PLAN]: 'projects',
  [ObjectType.ORGANIZATION]: 'organizations',
  [ObjectType.CONTRACT]: 'contracts',
  [ObjectType.JOB_TYPE]: 'jobTypes',
  [ObjectType.CATEGORY]: 'categories',
  [ObjectType.SHEET]: 'sheets',
  [ObjectType.SHEET_RELATION]: 'sheetRelations',
  [ObjectType.ANNOTATION]: 'annotations',
  [ObjectType.BIM_OBJECT]: 'bimObjects',
  [ObjectType.MSP_TASK]: 'mspTasks',
  [ObjectType.TASK]: 'tasks',
  [ObjectType.COMMENT]: 'comments',
  [ObjectType.ATTACHMENT]: 'attachments',
};

/** Adds records of any type to the lists of their collections. Types that no collection holds are left out. */
export function splitStructuresByCollections(
  structures: readonly StoreItem[],
  lists: Partial<Record<LoadKey, StoreItem[]>> = {},
): Partial<Record<LoadKey, StoreItem[]>> {
  // Records are appended in input order, and lists passed in are extended in place, so repeated
  // calls can gather several batches in one object.
  for (const record of structures) {
    const key = KEYS[record.type ?? ''];
    if (key) getOrCreate(lists as Record<string, StoreItem[]>, key, []).push(record);
  }
  return lists;
}
