/*
 * Creates, compares and updates plain objects by a given list of field names.
 */
import type { FieldNames } from './ItemStrategy';

type Fields = Record<string, unknown>;

/** The strategy for rows that copy the listed fields from their data. */
export const DefaultItemStrategy = {
  createItem: (data: Fields, fields: FieldNames): Fields =>
    Object.fromEntries(fields.map((field) => [field, data[field]])),

  // With no fields listed, any two items count as equal.
  isItemsEqual: (a: Fields, b: Fields, fields: FieldNames): boolean => fields.every((field) => a[field] === b[field]),

  updateItem(view: Fields, data: Fields, fields: FieldNames): void {
    for (const field of fields) view[field] = data[field];
  },

  updateDataItem(data: Fields, changes: Fields, fields: FieldNames): void {
    // A field absent from the changes keeps its value, but one present with undefined overwrites
    // it.
    for (const field of fields) {
      if (Object.hasOwn(changes, field)) data[field] = changes[field];
    }
  },
};
