import { makeLogger } from '~/kernel/base/makeLogger';
import { Operators } from '~/data/core/specification/Operators';
import type { SpecificationParam } from '~/data/core/specification/SpecificationParam';
import { SpecificationUtils } from '~/data/core/specification/SpecificationUtils';
import { type FilteredTask, QUERY_FIELDS, type QueryTest } from './QUERY_FIELDS';
import { TaskFilterProcessor } from './TaskFilterProcessor';

type Test = (task: FilteredTask) => boolean;

const processor = new TaskFilterProcessor(makeLogger('is-task-filtered'));

const ownTests: Readonly<Partial<Record<string, QueryTest>>> = QUERY_FIELDS;
const operators = new Map(Object.values(Operators).map((operator) => [operator.type, operator]));

function toTest({ fieldName, operator, value }: SpecificationParam): Test {
  const ownTest = ownTests[fieldName];
  if (ownTest) return (task) => ownTest(task, value);
  return operators.get(operator)!.test(fieldName, value) as Test;
}

function makeTests({ titleOrCode, ...filters }: Readonly<Record<string, unknown>>): Test[] {
  const entries = Object.entries(filters).map(([key, value]) => ({ key, value }));
  const conditions = SpecificationUtils.extractParamsFromSpecification(processor.processFilters(entries));
  const tests = conditions.filter(({ fieldName }) => fieldName).map(toTest);
  return titleOrCode ? [(task) => QUERY_FIELDS.titleOrCode(task, titleOrCode), ...tests] : tests;
}

/** Lists ask about thousands of tasks in a row with the same filters. */
let latest: { key: string; tests: Test[] } | undefined;

/**
 * Whether the task passes all filters, given by their keys, and contains the text `titleOrCode`. It gives the same
 * answer as the server, except that "havePrecept" is left to the caller.
 */
export async function IsTaskFiltered(task: object, filters?: unknown): Promise<boolean> {
  const key = JSON.stringify(filters ?? {});
  if (latest?.key !== key) latest = { key, tests: makeTests((filters ?? {}) as Record<string, unknown>) };
  return latest.tests.every((test) => test(task));
}
