type Field = string | number | null | undefined;
type Matcher = (value: Field) => boolean;

/** Searches records by their fields, without regard to case. An empty search text finds everything. */
export const ObjectSearch = {
  createFieldDataChecker(searchText: string): Matcher {
    const wanted = searchText.trim().toLowerCase();
    return (value) =>
      String(value ?? '')
        .toLowerCase()
        .includes(wanted);
  },

  searchInObjectFieldsData(item: object, fields: readonly string[], search: Matcher | string): boolean {
    const matches = typeof search === 'string' ? ObjectSearch.createFieldDataChecker(search) : search;
    return fields.some((field) => matches((item as Record<string, Field>)[field]));
  },
};
