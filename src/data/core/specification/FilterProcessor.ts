import type { LoggerClass } from '~/kernel/base/LoggerClass';
import { Helper } from '~/kernel/Helper';
import { Operators } from './Operators';
import { EmptyAndSpecification } from './queryTokens';
import type { Specification } from './Specification';
import { SpecificationBuilder } from './SpecificationBuilder';

export interface Filter {
  key: string;
  value: unknown;
}

/** What the value of each filter means, by the filter's key; `never` lets each method name its own kind of value. */
type FilterMethods = Readonly<Record<string, (value: never) => readonly Specification[] | null | undefined>>;

function isSameCondition(one: Specification, other: Specification): boolean {
  const [a, b] = [one.getParams(), other.getParams()];
  return a?.fieldName === b?.fieldName && a?.operator === b?.operator;
}

/**
 * Of conditions of the same kind the first is kept, but "without a value" replaces an equality, and a narrower bound a
 * wider one.
 */
const givesWay = (earlier: Specification, later: Specification) =>
  earlier.getOperator() === Operators.EQ && (later.getParams()?.value ?? null) === null;

/** Whether the later of two bounds lies within the earlier one: "created today" within "created since the 1st". */
const isNarrower = (earlier: Specification, later: Specification) =>
  Boolean(earlier.getParams()?.isFilterOperator()) &&
  earlier.getOperator()!.check(later.getParams()?.value, earlier.getParams()?.value);

/** Makes one specification of the filters that a user has chosen. */
export class FilterProcessor {
  constructor(
    private readonly filterMethods: FilterMethods,
    private readonly logger: Pick<LoggerClass, 'error'>,
  ) {}

  processFilters(filters: readonly (Filter | null | undefined)[]): Specification {
    const builder = new SpecificationBuilder();
    filters.forEach((filter, index) => {
      try {
        for (const specification of this.readFilter(filter)) {
          const isAdded = this.add(builder, specification);
          // The phone's database joins its conditions by tokens.
          if (isAdded && Helper.isNative && index < filters.length - 1) {
            builder.addSpecification(EmptyAndSpecification());
          }
        }
      } catch (error) {
        this.logger.error(error);
      }
    });
    return builder.asSpecification();
  }

  private readFilter(filter: Filter | null | undefined): readonly Specification[] {
    if (!filter?.key) {
      this.logger.error('filter key is undefined');
      return [];
    }
    const method = this.filterMethods[filter.key];
    if (!method) {
      this.logger.error(`method for filter ${filter.key} not found`);
      return [];
    }
    return method(filter.value as never) ?? [];
  }

  private add({ specifications }: SpecificationBuilder, specification: Specification): boolean {
    const index = specifications.findIndex((earlier) => isSameCondition(earlier, specification));
    if (index >= 0) {
      if (isNarrower(specifications[index]!, specification)) specifications[index] = specification;
      if (!givesWay(specifications[index]!, specification)) return false;
      specifications.splice(index, 1);
    }
    specifications.push(specification);
    return true;
  }
}
