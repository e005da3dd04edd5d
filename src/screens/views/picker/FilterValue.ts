import type { ViewFilterDefinition } from '~/entities/view/ViewFilterDefinition';

const nameOf = ({ params }: ViewFilterDefinition): string | undefined => Object.keys(params ?? {})[0];

/** What the user sets of a filter. */
export const FilterValue = {
  of(filter: ViewFilterDefinition): unknown {
    const name = nameOf(filter);
    return name === undefined ? undefined : filter.params[name];
  },

  /** Returns a changed copy. */
  set(filter: ViewFilterDefinition, value: unknown): ViewFilterDefinition {
    const name = nameOf(filter);
    return name === undefined ? filter : { ...filter, params: { ...filter.params, [name]: value } };
  },
};
