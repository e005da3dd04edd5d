import { asTyped } from './asTyped';

type Field = string | number | null | undefined;
type Matcher = (value: Field) => boolean;

/** Most people type "е" for "ё", and would not find Артём. */
export const toComparable = (text: string): string => asTyped(text).toLowerCase().replaceAll('ё', 'е');

/**
 * Searches records by their fields, without regard to case. An empty search text finds everything. Names that are stored as a Mac or an office
 * program has written them are found, too.
 */
export const ObjectSearch = {
  createFieldDataChecker(searchText: string): Matcher {
    const wanted = toComparable(searchText.trim());
    return (value) => toComparable(String(value ?? '')).includes(wanted);
  },

  searchInObjectFieldsData(item: object, fields: readonly string[], search: Matcher | string): boolean {
    const matches = typeof search === 'string' ? ObjectSearch.createFieldDataChecker(search) : search;
    return fields.some((field) => matches((item as Record<string, Field>)[field]));
  },
};
