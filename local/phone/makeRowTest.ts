import type { DatabaseRow, QueryElement } from '~/kernel/bridge/PhoneBridge';
import { Operators } from '~/data/core/specification/Operators';

type Test = (row: DatabaseRow) => boolean;

const { EQ, ANY_OF, STARTS_WITH, CONTAINS, GT, GTE, LT, LTE } = Operators;
const conditions = new Map([EQ, ANY_OF, STARTS_WITH, CONTAINS, GT, GTE, LT, LTE].map((each) => [each.type, each]));

function readCondition({ operator, property = '', value }: QueryElement): Test {
  const condition = conditions.get(operator);
  if (!condition) throw new Error(`unknown operator "${operator}"`);
  if (condition === EQ && (value ?? null) === null) return (row) => (row[property] ?? null) === null;
  return condition.test(property, Array.isArray(value) ? new Set(value) : value);
}

/** Reads up to the end of a group. "and" binds before "or"; a stray "and" changes nothing. */
function readGroup(elements: Iterator<QueryElement, undefined>, isInner: boolean): Test {
  const alternatives: Test[][] = [[]];
  for (let { value: each } = elements.next(); ; { value: each } = elements.next()) {
    if (!each || each.operator === 'endGroup') {
      if (Boolean(each) !== isInner) throw new Error('the groups of a query do not match');
      break;
    }
    if (each.operator === 'or') alternatives.push([]);
    else if (each.operator === 'beginGroup') alternatives.at(-1)!.push(readGroup(elements, true));
    else if (each.operator !== 'and') alternatives.at(-1)!.push(readCondition(each));
  }
  // It would select every row, also for a deletion.
  if (alternatives.length > 1 && alternatives.some((tests) => !tests.length)) throw new Error('an "or" lacks a side');
  const whole = alternatives.map(joinTests);
  return whole.length > 1 ? (row) => whole.some((test) => test(row)) : whole[0]!;
}

function joinTests(tests: readonly Test[]): Test {
  if (tests.length === 1) return tests[0]!;
  return (row) => {
    for (const test of tests) if (!test(row)) return false;
    return true;
  };
}

/** Turns a query of the phone's database into a test for its rows. */
export const makeRowTest = (query: readonly QueryElement[]): Test => readGroup(query.values(), false);
