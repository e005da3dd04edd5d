import { isPlainObject } from './isPlainObject';

/** The members in which a script numbers the rows. Whoever removes one changes them in all that follow, and has edited none of these. */
export const findNumbers = (lists: readonly (readonly unknown[])[]): string[] =>
  Object.keys(lists.flat().find(isPlainObject) ?? {}).filter((name) =>
    lists.every((rows) => rows.every((row, index) => !isPlainObject(row) || Number(row[name]) === index + 1)),
  );

export const omitMembers = (row: unknown, names: readonly string[]): unknown =>
  names.length && isPlainObject(row)
    ? Object.fromEntries(Object.entries(row).filter(([name]) => !names.includes(name)))
    : row;
