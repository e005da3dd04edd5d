import { ObjectSearch } from '~/kernel/text/ObjectSearch';
import { FieldSpecification } from '~/data/core/specification/FieldSpecification';
import { Operators } from '~/data/core/specification/Operators';
import type { Sort } from '~/data/core/specification/Sort';
import type { Specification } from '~/data/core/specification/Specification';
import { SpecificationUtils } from '~/data/core/specification/SpecificationUtils';
import type { RealmDatabaseWrapper } from '~/data/local-db/RealmDatabaseWrapper';
import { ObjectType } from '~/vocabulary/ObjectType';
import { SortOrder } from '~/vocabulary/SortOrder';
import type { DictionaryValue } from './Dictionary';
import type { DictionaryReadStrategy, DictionaryValuesParams, PlainDictionary } from './DictionaryReadStrategy';

const SEARCH_FIELDS = ['name'];

const texts = new Intl.Collator();

/** Forms may have stored as text what the dictionary numbers. */
const toText = (id?: string | number | null) => (id == null ? null : String(id));

function compareValues(a: unknown, b: unknown): number {
  if (a == null || b == null) return Number(a != null) - Number(b != null);
  return typeof a === 'string' && typeof b === 'string' ? texts.compare(a, b) : Number(a) - Number(b);
}

const byOrders = (sorts: readonly Sort[]) => (a: DictionaryValue, b: DictionaryValue) => {
  for (const { field, order } of sorts) {
    const difference = compareValues(a[field], b[field]);
    if (difference) return order === SortOrder.DESCENDING ? -difference : difference;
  }
  return 0;
};

/** Reads the phone's copy, in which a dictionary is one row with all its values. */
export class DictionaryDatabaseReadStrategy implements DictionaryReadStrategy {
  constructor(private readonly database: Pick<RealmDatabaseWrapper, 'read'>) {}

  getWhereDictionaries(): Promise<PlainDictionary[]> {
    return this.read(SpecificationUtils.findAll());
  }

  getDictionariesByIds(ids: readonly string[]): Promise<PlainDictionary[]> {
    return this.read(new FieldSpecification('id', Operators.ANY_OF, ids));
  }

  async getDictionaryValuesByType(
    dictionaryType: string,
    { parentId, search, sort = [], pagination = {} }: DictionaryValuesParams = {},
  ): Promise<DictionaryValue[]> {
    const matches = ObjectSearch.createFieldDataChecker(search ?? '');
    const values = (await this.getValues(dictionaryType)).filter(
      (value) =>
        (parentId === undefined || toText(value.parent_id) === toText(parentId)) &&
        ObjectSearch.searchInObjectFieldsData(value, SEARCH_FIELDS, matches),
    );
    const { offset = 0, limit = 0 } = pagination;
    return values.toSorted(byOrders(sort)).slice(offset, limit > 0 ? offset + limit : undefined);
  }

  async getDictionaryValuesByIds(
    dictionaryType: string,
    ids: readonly (string | number)[],
  ): Promise<DictionaryValue[]> {
    const wanted = new Set(ids.map(toText));
    return (await this.getValues(dictionaryType)).filter(({ id }) => wanted.has(toText(id)));
  }

  async getDictionaryValueById(dictionaryType: string, id: string | number): Promise<DictionaryValue | undefined> {
    return (await this.getValues(dictionaryType)).find((value) => toText(value.id) === toText(id));
  }

  private async getValues(dictionaryType: string): Promise<readonly DictionaryValue[]> {
    const [dictionary] = await this.read(new FieldSpecification('dictionaryType', Operators.EQ, dictionaryType));
    return dictionary?.values || [];
  }

  private async read(specification: Specification): Promise<PlainDictionary[]> {
    return (await this.database.read(ObjectType.DICTIONARY, specification)) as unknown as PlainDictionary[];
  }
}
