import type { Pagination, ReadOptions } from '~/data/core/ReadOptions';
import type { Sort } from '~/data/core/specification/Sort';
import type { DictionaryValue } from './Dictionary';

/** Which values of a dictionary are wanted. */
export interface DictionaryValuesParams {
  /** One level of a tree; null is its top. Without it the values of all levels are given. */
  parentId?: string | number | null;
  search?: string;
  sort?: readonly Sort[];
  pagination?: Pagination;
}

/** A dictionary as a record of its table. */
export interface PlainDictionary {
  id: string;
  dictionaryType: string;
  name?: string;
  template?: string;
  /** Missing when the values were not asked for. */
  values?: DictionaryValue[];
}

/** Where dictionaries are read: the content store, or the phone's copy. */
export interface DictionaryReadStrategy {
  getWhereDictionaries(options?: ReadOptions): Promise<PlainDictionary[]>;
  getDictionariesByIds(ids: readonly string[], withValues?: boolean): Promise<PlainDictionary[]>;
  getDictionaryValuesByType(dictionaryType: string, params?: DictionaryValuesParams): Promise<DictionaryValue[]>;
  getDictionaryValuesByIds(dictionaryType: string, ids: readonly (string | number)[]): Promise<DictionaryValue[]>;
  getDictionaryValueById(dictionaryType: string, id: string | number): Promise<DictionaryValue | undefined>;
}
