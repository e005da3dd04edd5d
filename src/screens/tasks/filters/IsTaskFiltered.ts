import { makeLogger } from '~/kernel/base/makeLogger';
import { Operators } from '~/data/core/specification/Operators';
import type { SpecificationParam } from '~/data/core/specification/SpecificationParam';
import { SpecificationUtils } from '~/data/core/specification/SpecificationUtils';
import type { Task } from '~/entities/task/Task';
import { UserUtils } from '~/entities/user/UserUtils';
import { TaskFilterProcessor } from './TaskFilterProcessor';

/** An entity, or a record of the older store. */
type FilteredTask = Partial<Pick<Task, Exclude<keyof Task, 'points'>>> & { points?: unknown };
type Test = (task: FilteredTask) => boolean;

const processor = new TaskFilterProcessor(makeLogger('is-task-filtered'));

const organizationOf = (userId?: string) => UserUtils.getUserById(userId)?.organizationId;
/** Several values of one condition are joined by commas. */
const hasAny = (values: readonly (string | null | undefined)[] | null | undefined, wanted: unknown) =>
  Boolean(values?.some((value) => value && String(wanted).split(',').includes(value)));
const is = (value: unknown, wanted: unknown) => Boolean(value) === (String(wanted) === 'true' || wanted === 1);
const contains = (text: string | null | undefined, wanted: unknown) =>
  Boolean(text?.toLowerCase().includes(String(wanted).toLowerCase()));

/** The fields that exist only in the server's queries, and those that it compares in its own way. */
const FIELDS: Readonly<Record<string, (task: FilteredTask, wanted: unknown) => boolean>> = {
  titleOrCode: ({ title, code }, wanted) => contains(title, wanted) || contains(code, wanted),
  owner: ({ owner }, wanted) => hasAny([owner], wanted),
  assignUser: ({ assignUsers }, wanted) => hasAny(assignUsers, wanted),
  noAssignUser: ({ assignUsers }, wanted) => is(!assignUsers?.length, wanted),
  categories: ({ categoryIds }, wanted) => hasAny(categoryIds, wanted),
  noCategories: ({ categoryIds }, wanted) => is(!categoryIds?.length, wanted),
  userAttention: ({ mailingList }, wanted) => hasAny(mailingList, wanted),
  assignUserOrg: ({ assignUsers }, wanted) => hasAny(assignUsers?.map(organizationOf), wanted),
  ownerOrg: ({ owner }, wanted) => hasAny([organizationOf(owner)], wanted),
  overDueActualCompleteDate: ({ completeDate, dueDate }, wanted) =>
    is((completeDate ?? 0) > (dueDate ?? Infinity), wanted),
  noTitle: ({ title }, wanted) => is(!title, wanted),
  noNtd: ({ docNumber }, wanted) => is(!docNumber, wanted),
  isReopened: ({ isReopened }, wanted) => is(isReopened, wanted),
  important: ({ important }, wanted) => is(important, wanted),
  onPlan: ({ points }, wanted) => is(points, wanted),
  isArchived: ({ archivedDate }, wanted) => is(archivedDate, wanted),
  // The task itself does not tell: lists look at its extra info.
  havePrecept: () => true,
};

const operators = new Map(Object.values(Operators).map((operator) => [operator.type, operator]));

function toTest({ fieldName, operator, value }: SpecificationParam): Test {
  const ownTest = FIELDS[fieldName];
  if (ownTest) return (task) => ownTest(task, value);
  return operators.get(operator)!.test(fieldName, value) as Test;
}

function makeTests({ titleOrCode, ...filters }: Readonly<Record<string, unknown>>): Test[] {
  const entries = Object.entries(filters).map(([key, value]) => ({ key, value }));
  const conditions = SpecificationUtils.extractParamsFromSpecification(processor.processFilters(entries));
  const tests = conditions.filter(({ fieldName }) => fieldName).map(toTest);
  return titleOrCode ? [(task) => FIELDS.titleOrCode!(task, titleOrCode), ...tests] : tests;
}

/** Lists ask about thousands of tasks in a row with the same filters. */
let latest: { key: string; tests: Test[] } | undefined;

/**
 * Whether the task passes all filters, given by their keys, and contains the text `titleOrCode`. It gives the same answer as
 * the server, except that "havePrecept" is left to the caller.
 */
export async function IsTaskFiltered(task: object, filters?: unknown): Promise<boolean> {
  const key = JSON.stringify(filters ?? {});
  if (latest?.key !== key) latest = { key, tests: makeTests((filters ?? {}) as Record<string, unknown>) };
  return latest.tests.every((test) => test(task));
}
