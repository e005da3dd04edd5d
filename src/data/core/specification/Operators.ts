export type Item = Readonly<Record<string, unknown>>;

export interface Operator {
  /** The name in queries; null when the operator works in memory only. */
  readonly type: string | null;
  check(value: unknown, argument: unknown): boolean;
  /**
   * The same test, applied to a field of an item. Each operator has its own property access on purpose: engines
   * optimise an access that mostly sees one field name, but not one that is shared by all.
   */
  test(field: string, argument: unknown): (item: Item) => boolean;
}

type Comparable = string | number;
type Check = (value: Comparable, argument: Comparable) => boolean;

const isPresent = (value: unknown) => value !== null && value !== undefined;

/** An absent value is neither before nor after anything; by itself JavaScript takes null for 0. */
function ordered(type: string, isOrdered: Check): Operator {
  const check = (value: unknown, argument: unknown) =>
    isPresent(value) && isOrdered(value as Comparable, argument as Comparable);
  return { type, check, test: (field, argument) => (item) => check(item[field], argument) };
}

/** Joins conditions in a query of the local database. */
const joining = (type: string): Operator => ({ type, check: () => false, test: () => () => false });

const EqualOperator: Operator = {
  type: 'eq',
  check: (value, argument) => value === argument,
  test: (field, argument) => (item) => item[field] === argument,
};

const AnyOfOperator: Operator = {
  type: 'in',
  check: (value, argument) =>
    Array.isArray(argument) ? argument.includes(value) : argument instanceof Set && argument.has(value),
  test: (field, argument) => (item) => AnyOfOperator.check(item[field], argument),
};

const StartsWithOperator: Operator = {
  type: 'startWith',
  check: (value, argument) => Boolean(value) && `${value as string}`.startsWith(argument as string),
  test: (field, argument) => (item) => StartsWithOperator.check(item[field], argument),
};

const GreaterThanOrEqual = ordered('gte', (value, argument) => value >= argument);
const LessThanOrEqual = ordered('lte', (value, argument) => value <= argument);
const GreaterThan = ordered('gt', (value, argument) => value > argument);
const LessThan = ordered('lt', (value, argument) => value < argument);

const RegExpOperator: Operator = {
  type: null,
  check(value, argument) {
    if (!isPresent(value)) return false;
    const expression = argument as RegExp;
    // A regular expression with the `g` flag would continue from its last match.
    expression.lastIndex = 0;
    return expression.test(value as string);
  },
  test: (field, argument) => (item) => RegExpOperator.check(item[field], argument),
};

const holds = (value: unknown, lowerCase: string) => Boolean(value) && String(value).toLowerCase().includes(lowerCase);

const ContainsOperator: Operator = {
  type: 'contains',
  check: (value, argument) => holds(value, String(argument).toLowerCase()),
  test(field, argument) {
    const wanted = String(argument).toLowerCase();
    return (item) => holds(item[field], wanted);
  },
};

const OrOperator = joining('or');
const BeginGroupOperator = joining('beginGroup');
const EndGroupOperator = joining('endGroup');
const AndOperator = joining('and');

/** How the field of an item is compared with the value of a condition. */
export const Operators = Object.freeze({
  EQ: EqualOperator,
  ANY_OF: AnyOfOperator,
  STARTS_WITH: StartsWithOperator,
  GTE: GreaterThanOrEqual,
  LTE: LessThanOrEqual,
  GT: GreaterThan,
  LT: LessThan,
  REG_EXP: RegExpOperator,
  CONTAINS: ContainsOperator,
  OR: OrOperator,
  BEGIN_GROUP: BeginGroupOperator,
  END_GROUP: EndGroupOperator,
  AND: AndOperator,
});
