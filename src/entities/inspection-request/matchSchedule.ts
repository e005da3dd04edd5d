/*
 * Turns the filters of a schedule into one specification. Each filter becomes a list of
 * conditions, empty lists are dropped, and the rest are joined and handed to the builder in order.
 * On a phone the conditions are separated by explicit AND and OR tokens; elsewhere they are added
 * one after the other without tokens.
 */
import { platform } from '~/kernel/base/platform';
import { FieldSpecification } from '~/data/core/specification/FieldSpecification';
import { type Operator, Operators } from '~/data/core/specification/Operators';
import {
  BeginGroupSpecification,
  EmptyAndSpecification,
  EmptyOrSpecification,
  EndGroupSpecification,
} from '~/data/core/specification/queryTokens';
import type { Specification } from '~/data/core/specification/Specification';
import { SpecificationBuilder } from '~/data/core/specification/SpecificationBuilder';
import { FILTER_TYPE } from './FILTER_TYPE';
import type { Period, ScheduleFilters } from './ScheduleFilters';

const { ASSIGNED_TO, CREATE_DATE, INSPECTION_DATE } = FILTER_TYPE;

type Conditions = readonly Specification[];

/** The fields that begin and end lie in. */
const PERIODS: Readonly<Partial<Record<string, readonly [string, string]>>> = {
  [CREATE_DATE]: ['createdDate', 'createdDate'],
  [INSPECTION_DATE]: ['startTime', 'endTime'],
};

const where = (field: string, operator: Operator, value: unknown) => new FieldSpecification(field, operator, value);

/**
 * The first part has index 0 and so gets no token before it. On a phone [a] and [b] become a,
 * token, b; elsewhere a, b.
 */
function join(parts: readonly Conditions[], makeToken: () => Specification): Specification[] {
  return parts.flatMap((part, index) => (index && platform.isNative ? [makeToken(), ...part] : part));
}

function during([from, to]: readonly [string, string], { startTime, endTime }: Period): Conditions {
  const sides: Conditions[] = [];
  // Compared with undefined, so that a bound of 0 still counts. A period without bounds gives no
  // condition.
  if (startTime !== undefined) sides.push([where(from, Operators.GTE, startTime)]);
  if (endTime !== undefined) sides.push([where(to, Operators.LTE, endTime)]);
  return join(sides, EmptyAndSpecification);
}

/** A phone keeps the assignees of an item as one text. */
function assignedToAny(ids: readonly string[], fields: readonly string[]): Conditions {
  // Two ids and two fields give four conditions with three OR tokens between them. The group keeps
  // these apart from the AND tokens of the other filters.
  const each = ids.flatMap((id) => fields.map((field) => [where(field, Operators.CONTAINS, id)]));
  const any = join(each, EmptyOrSpecification);
  return each.length > 1 ? [BeginGroupSpecification(), ...any, EndGroupSpecification()] : any;
}

function match(name: string, value: unknown, assigneeFields: readonly string[]): Conditions {
  const fields = PERIODS[name];
  if (fields) return during(fields, value as Period);
  if (typeof value === 'string') return [where(name, Operators.CONTAINS, value)];
  if (!Array.isArray(value)) return [];
  // An empty list goes on to ANY_OF, because assignedToAny would return no condition and the
  // filter would vanish.
  if (platform.isNative && name === ASSIGNED_TO && value.length)
    return assignedToAny(value as string[], assigneeFields);
  return [where(name, Operators.ANY_OF, value)];
}

/** An item has to fulfil all filters. A phone finds the assignees in any of `assigneeFields`. */
export function matchSchedule(
  filters: ScheduleFilters,
  assigneeFields: readonly string[] = [ASSIGNED_TO],
): Specification {
  const parts = Object.entries(filters).map(([name, value]) => match(name, value, assigneeFields));
  const builder = new SpecificationBuilder();
  // Empty parts go first, or a token would stand beside nothing.
  const joined = join(
    parts.filter(({ length }) => length),
    EmptyAndSpecification,
  );
  for (const condition of joined) builder.addSpecification(condition);
  return builder.asSpecification();
}
