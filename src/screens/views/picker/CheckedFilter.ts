import type { ViewFilterDefinition } from '~/entities/view/ViewFilterDefinition';

/** A filter of the shown view, as the user has set it. */
export interface CheckedFilter {
  /** Its place among the view's filters. */
  index: number;
  /** The filter takes part in the query. */
  checked: boolean;
  value: ViewFilterDefinition;
}
