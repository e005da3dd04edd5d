interface Identifiable {
  id: unknown;
}

/** Lists from outside may contain null or undefined. */
type Items<T> = readonly (T | null | undefined)[];

const withoutGaps = <T>(items: Items<T>): T[] => items.filter((item) => item !== null && item !== undefined) as T[];

/** Helpers for lists of items with ids. */
export const IdentifiableUtils = {
  asMap: <T extends Identifiable>(items: Items<T>): Map<T['id'], T> =>
    new Map(withoutGaps(items).map((item) => [item.id, item])),
  getIndexById: <T extends Identifiable>(items: Items<T>, id: T['id']): number =>
    items.findIndex((item) => item?.id === id),
  getById: <T extends Identifiable>(items: Items<T>, id: T['id']): T | undefined =>
    withoutGaps(items).find((item) => item.id === id),
  getIds: <T extends Identifiable>(items: Items<T>): T['id'][] => withoutGaps(items).map(({ id }) => id),
  /** In the order of the items. */
  getByIds<T extends Identifiable>(items: Items<T>, ids: readonly T['id'][]): T[] {
    const wanted = new Set(ids);
    return withoutGaps(items).filter(({ id }) => wanted.has(id));
  },
};
