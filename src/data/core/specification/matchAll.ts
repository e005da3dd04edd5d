import type { Specification } from './Specification';
import { SpecificationBuilder } from './SpecificationBuilder';

/** The wanted values by the names of their fields. */
export type Filters = Readonly<Record<string, unknown>>;

/** One condition for each filter. An item has to fulfil all of them. */
export function matchAll(filters: Filters, condition: 'equals' | 'contains' = 'equals'): Specification {
  const builder = new SpecificationBuilder();
  for (const [name, value] of Object.entries(filters)) builder.field(name)[condition](value as string);
  return builder.asSpecification();
}
