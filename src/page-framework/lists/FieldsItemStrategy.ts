/*
 * Builds, compares and fills rows from fields named by plain or dotted paths, with `read` and
 * `write` walking the nested objects.
 */
import { DefaultItemStrategy } from './DefaultItemStrategy';
import type { FieldNames } from './ItemStrategy';
import { sameId } from './sameId';

type Fields = Record<string, unknown>;

function read(item: Fields, path: string): unknown {
  if (!path.includes('.')) return item[path];
  let value: unknown = item;
  for (const name of path.split('.')) {
    // A missing step, null or a plain value on the way gives undefined instead of an error.
    if (typeof value !== 'object' || value === null || !Object.hasOwn(value, name)) return undefined;
    value = (value as Fields)[name];
  }
  return value;
}

function write(item: Fields, path: string, value: unknown): void {
  const names = path.split('.');
  const last = names.pop()!;
  let owner = item;
  // Creates the missing parents: writing "owner.name" into an empty row makes `owner` first and
  // then sets `name` in it.
  for (const name of names) owner = (owner[name] ??= {}) as Fields;
  owner[last] = value;
}

const isEmpty = (value: unknown) => value === undefined || value === null || value === '';
/**
 * 7 equals "7" and null equals "", but 0 is not empty. Objects match only if they are the same
 * one.
 */
const isSame = (a: unknown, b: unknown) =>
  a === b || (isEmpty(a) && isEmpty(b)) || (typeof a !== 'object' && typeof b !== 'object' && sameId(a, b));

/** As `DefaultItemStrategy`, for fields that may be paths: "owner.name". Values compare loosely. */
export const FieldsItemStrategy = {
  createItem(data: Fields, fields: FieldNames): Fields {
    const view: Fields = {};
    FieldsItemStrategy.updateItem(view, data, fields);
    return view;
  },

  isItemsEqual: (a: Fields, b: Fields, fields: FieldNames): boolean =>
    fields.every((path) => isSame(read(a, path), read(b, path))),

  updateItem(view: Fields, data: Fields, fields: FieldNames): void {
    for (const path of fields) write(view, path, read(data, path));
  },

  updateDataItem: (data: Fields, changes: Fields, fields: FieldNames): void =>
    DefaultItemStrategy.updateDataItem(data, changes, fields),
};
