import { ObjectSearch } from '~/kernel/text/ObjectSearch';

export interface TextFilter {
  /** If absent, every item passes. */
  fields?: readonly string[];
  filterValue?: string;
}

export function makeTextFilter({ fields, filterValue = '' }: TextFilter = {}): (item: object) => boolean {
  if (!fields) return () => true;
  const matches = ObjectSearch.createFieldDataChecker(filterValue);
  return (item) => ObjectSearch.searchInObjectFieldsData(item, fields, matches);
}
