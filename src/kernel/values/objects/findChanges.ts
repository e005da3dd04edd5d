import equal from 'fast-deep-equal';

type Values = Readonly<Record<string, unknown>>;

/**
 * Returns the members of `current` that differ from `base`: only the changed members of a nested object, but a changed
 * array whole. Members that only `base` has are not reported.
 */
export function findChanges<T extends object>(current: T, base: object): Partial<T> {
  const changes: Record<string, unknown> = {};
  for (const [key, value] of Object.entries(current)) {
    const former = (base as Values)[key];
    if (equal(value, former)) continue;
    const isInner = typeof value === 'object' && value !== null && !Array.isArray(value) && Boolean(former);
    changes[key] = isInner ? findChanges(value as object, former as object) : value;
  }
  return changes as Partial<T>;
}
