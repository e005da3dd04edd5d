import { Refusal } from '../http/Refusal.ts';

/** Returns a value from outside as a `T`, or throws a "bad request" that names the field. */
export type Shape<T> = (value: unknown, name: string) => T;

function checked<T>(kind: string, is: (value: unknown) => value is T): Shape<T> {
  return (value, name) => {
    if (!is(value)) throw Refusal.badRequest(`${name} must be ${kind}`);
    return value;
  };
}

const anyList = checked<unknown[]>('a list', Array.isArray);
const anyRecord = checked(
  'a record',
  (value): value is Record<string, unknown> => typeof value === 'object' && value !== null && !Array.isArray(value),
);
const text = checked('a text', (value) => typeof value === 'string');

const list =
  <T>(element: Shape<T>): Shape<T[]> =>
  (value, name) =>
    anyList(value, name).map((each, index) => element(each, `${name}[${index}]`));

/** The building blocks for `jsonBody`: `shape.record({ ids: shape.texts, name: shape.optional(shape.text) })`. */
export const shape = {
  text,
  number: checked('a number', (value) => typeof value === 'number'),
  flag: checked('true or false', (value) => typeof value === 'boolean'),
  list,
  texts: list(text),

  /** Accepts null too, and returns it as undefined. */
  optional:
    <T>(present: Shape<T>): Shape<T | undefined> =>
    (value, name) =>
      value == null ? undefined : present(value, name),

  /** Fields that are not named pass unchecked. */
  record:
    <T extends object>(fields: { [K in keyof T]: Shape<T[K]> }): Shape<T & Record<string, unknown>> =>
    (value, name) => {
      const record = anyRecord(value, name);
      const named = Object.entries<Shape<unknown>>(fields).map(([key, of]) => [key, of(record[key], `${name}.${key}`)]);
      return { ...record, ...Object.fromEntries(named) };
    },
};
