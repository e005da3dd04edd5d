import { clearObject } from './clearObject';
import { clone } from './clone';
import { findChanges } from './findChanges';
import { getOrCreate } from '../getOrCreate';
import { isEmpty } from './isEmpty';
import { objectWalk } from './objectWalk';
import { transformObjectByFields } from './transformObjectByFields';

/** Helpers for records. */
export const ObjectUtils = {
  /** Lists and null count as objects too. */
  isObject: (value: unknown) => typeof value === 'object',
  getOrCreate,
  objectWalk,
  merge: <T extends object>(...records: readonly T[]): T => Object.assign({}, ...records) as T,
  /** Compares the JSON texts, so the order of the keys matters. */
  equal(a: unknown, b: unknown): boolean {
    try {
      return JSON.stringify(a) === JSON.stringify(b);
    } catch {
      return false;
    }
  },
  findChanges,
  transformObjectByFields,
  isEmpty,
  clone,
  clearObject,
};
