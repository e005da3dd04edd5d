import { CommonLogger } from '~/kernel/base/CommonLogger';
import { isRestoreMode } from '~/kernel/ports/isRestoreMode';
import type { QueryParams } from '~/server/rest/QueryBuilder';
import type { ReadOptions } from '~/data/core/ReadOptions';
import type { DictionaryValue } from './Dictionary';
import type { DictionaryApiService, DictionaryCollection } from './DictionaryApiService';
import { DictionaryFilterOperators, DictionaryQueryParam } from './DictionaryQueryParam';
import type { DictionaryReadStrategy, DictionaryValuesParams, PlainDictionary } from './DictionaryReadStrategy';

const { EQ, NULL, IN } = DictionaryFilterOperators;
const { toFilterQueryParam, getSortQuery, getUnlimited } = DictionaryQueryParam;

const toDictionary = ({ collection, meta }: DictionaryCollection, values?: DictionaryValue[]): PlainDictionary => ({
  id: collection,
  dictionaryType: collection,
  name: meta?.note,
  template: meta?.template,
  values,
});

function toLevelParam(parentId: DictionaryValuesParams['parentId']): QueryParams {
  if (parentId === undefined) return {};
  return parentId === null
    ? toFilterQueryParam('parent_id', true, NULL)
    : toFilterQueryParam('parent_id', parentId, EQ);
}

/** Asks the content store. */
export class ApiReadDictionaryStrategy implements DictionaryReadStrategy {
  constructor(private readonly api: DictionaryApiService) {}

  /** A dictionary whose values could not be read comes without them. */
  async getWhereDictionaries({ pagination, sort }: ReadOptions = {}): Promise<PlainDictionary[]> {
    const collections = await this.api.getCollections();
    const [{ field, order } = {}] = [sort ?? []].flat();
    const params: QueryParams = { includeArchived: isRestoreMode() || undefined, ...pagination, field, order };
    const read = async (collection: DictionaryCollection) => {
      try {
        return toDictionary(collection, await this.api.getDictionaryValuesByType(collection.collection, params));
      } catch (failure) {
        CommonLogger.error('the values of a dictionary could not be read', collection.collection, failure);
        return toDictionary(collection);
      }
    };
    return Promise.all(collections.filter(({ meta }) => meta && !meta.hidden && !meta.system).map(read));
  }

  /** Forms need only names and templates. Whoever draws all values asks for them. */
  async getDictionariesByIds(ids: readonly string[], withValues = false): Promise<PlainDictionary[]> {
    const collections = await this.api.getCollections();
    const found = collections.filter(({ collection, meta }) => ids.includes(collection) && !meta?.hidden);
    if (!withValues) return found.map((collection) => toDictionary(collection));
    const read = ({ collection }: DictionaryCollection) =>
      this.api.getDictionaryValuesByType(collection, getUnlimited());
    return Promise.all(found.map(async (collection) => toDictionary(collection, await read(collection))));
  }

  getDictionaryValuesByType(
    dictionaryType: string,
    { parentId, search, sort, pagination }: DictionaryValuesParams = {},
  ): Promise<DictionaryValue[]> {
    return this.api.getDictionaryValuesByType(dictionaryType, {
      ...toLevelParam(parentId),
      search,
      sort: sort?.map(getSortQuery).join(','),
      ...(pagination ?? getUnlimited()),
    });
  }

  getDictionaryValuesByIds(dictionaryType: string, ids: readonly (string | number)[]): Promise<DictionaryValue[]> {
    const params = { ...toFilterQueryParam('id', ids.join(','), IN), ...getUnlimited() };
    return this.api.getDictionaryValuesByType(dictionaryType, params);
  }

  getDictionaryValueById(dictionaryType: string, id: string | number): Promise<DictionaryValue | undefined> {
    return this.api.getDictionaryValueById(dictionaryType, id);
  }
}
