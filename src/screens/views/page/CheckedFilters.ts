import { VIEW_FILTER_TYPE } from '~/entities/view/VIEW_FILTER_TYPE';
import type { ViewFilterDefinition } from '~/entities/view/ViewFilterDefinition';
import type { CheckedFilter } from '../picker/CheckedFilter';
import { FilterValue } from '../picker/FilterValue';

/** What the page does with the filters of its view. Each function returns changed copies. */
export const CheckedFilters = {
  of: (definitions: readonly ViewFilterDefinition[] = []): CheckedFilter[] =>
    definitions.map((value, index) => ({ index, checked: false, value })),

  replace: (filters: readonly CheckedFilter[], changed: CheckedFilter): CheckedFilter[] =>
    filters.map((filter) => (filter.index === changed.index ? changed : filter)),

  /** The value of a switch belongs to the view, and stays. Of the others only the name does. */
  clear: ({ value, ...filter }: CheckedFilter): CheckedFilter => ({
    ...filter,
    checked: false,
    value: value.type === VIEW_FILTER_TYPE.SWITCH ? value : FilterValue.set(value, undefined),
  }),
};
