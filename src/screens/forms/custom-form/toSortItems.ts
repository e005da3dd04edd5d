import { Sort } from '~/data/core/specification/Sort';
import { SortOrder } from '~/vocabulary/SortOrder';

/** The order of a list, as schemes name it. */
interface SortEntry {
  property?: string;
  sort?: SortOrder;
}

export const toSortItems = (entries: readonly SortEntry[] = []): Sort[] =>
  entries.map(({ property = '', sort = SortOrder.ASCENDING }) => new Sort(property, sort));
