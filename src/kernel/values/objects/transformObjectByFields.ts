import { getOrCreate } from '../getOrCreate';

type Values = Record<string, unknown>;

const read = (value: unknown, key: string): unknown => (value as Values | null | undefined)?.[key];

/** Picks the values at dotted paths ("a.b") into a new record of the same shape; falsy values are left out. */
export function transformObjectByFields(record: object, paths: readonly string[]): Values {
  const picked: Values = {};
  for (const path of paths) {
    const keys = path.split('.');
    const value = keys.reduce<unknown>(read, record);
    if (!value) continue;
    const last = keys.pop()!;
    const place = keys.reduce((parent, key) => getOrCreate<unknown>(parent, key, {}) as Values, picked);
    place[last] = value;
  }
  return picked;
}
