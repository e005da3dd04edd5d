import equal from 'fast-deep-equal';
import { isPlainObject } from './isPlainObject';

/**
 * A form names a file by its record, by its id alone, or by the address that it is still to be read from. What has none
 * of these is known by its content.
 */
export const keyOf = (entry: unknown): unknown =>
  isPlainObject(entry) ? entry.id || entry.url || JSON.stringify(entry) : entry;

function byKey(list: readonly unknown[]): Map<unknown, unknown> {
  const counts = new Map<unknown, number>();
  return new Map(
    list.map((entry) => {
      const key = keyOf(entry);
      const count = (counts.get(key) ?? 0) + 1;
      counts.set(key, count);
      // The rows of a table can have ids that people have typed, some twice.
      return [count > 1 ? `${String(key)} ${count}` : key, entry];
    }),
  );
}

/** Lays what `local` has added to the entries of `base`, changed in them and removed over the received list. */
export function mergeById(
  base: readonly unknown[],
  received: readonly unknown[],
  local: readonly unknown[],
): unknown[] {
  const [former, latest, own] = [byKey(base), byKey(received), byKey(local)];
  const kept = [...latest].filter(([key]) => own.has(key) || !former.has(key));
  const added = [...own].filter(([key]) => !former.has(key) && !latest.has(key));
  const isEdit = (key: unknown) => own.has(key) && !equal(own.get(key), former.get(key));
  return [...kept, ...added].map(([key, entry]) => (isEdit(key) ? own.get(key) : entry));
}
