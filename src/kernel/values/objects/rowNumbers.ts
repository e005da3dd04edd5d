import { isPlainObject } from './isPlainObject';

type Rows = readonly unknown[];

const isNumbered = (rows: Rows, name: string) =>
  rows.every((row, index) => !isPlainObject(row) || Number(row[name]) === index + 1);

/** Whether some numbers are there twice. What people enter, such as an amount, can repeat as well, but may be missing or exceed the number of rows. */
function hasRepeats(rows: Rows, name: string): boolean {
  const numbers = rows.filter(isPlainObject).map((row) => Number(row[name]));
  return new Set(numbers).size < numbers.length && numbers.every((number) => number >= 1 && number <= rows.length);
}

/**
 * The members in which a script numbers the rows. Whoever removes one changes them in all that follow, and has edited none of these. In the
 * `merged` lists, numbers may repeat: two people have added rows, and the script only runs with the next edit.
 */
export const findNumbers = (lists: readonly Rows[], merged: readonly Rows[] = []): string[] =>
  Object.keys([...lists, ...merged].flat().find(isPlainObject) ?? {}).filter(
    (name) =>
      lists.every((rows) => isNumbered(rows, name)) &&
      merged.every((rows) => isNumbered(rows, name) || hasRepeats(rows, name)),
  );

export const omitMembers = (row: unknown, names: readonly string[]): unknown =>
  names.length && isPlainObject(row)
    ? Object.fromEntries(Object.entries(row).filter(([name]) => !names.includes(name)))
    : row;
