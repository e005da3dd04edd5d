import type { Task } from '~/entities/task/Task';
import { UserUtils } from '~/entities/user/UserUtils';

/** An entity, or a record of the older store. */
export type FilteredTask = Partial<Pick<Task, Exclude<keyof Task, 'points'>>> & { points?: unknown };
export type QueryTest = (task: FilteredTask, wanted: unknown) => boolean;

const organizationOf = (userId?: string) => UserUtils.getUserById(userId)?.organizationId;
/** Several values of one condition are joined by commas. */
const hasAny = (values: readonly (string | null | undefined)[] | null | undefined, wanted: unknown) =>
  Boolean(values?.some((value) => value && String(wanted).split(',').includes(value)));
const is = (value: unknown, wanted: unknown) => Boolean(value) === (String(wanted) === 'true' || wanted === 1);
const contains = (text: string | null | undefined, wanted: unknown) =>
  Boolean(text?.toLowerCase().includes(String(wanted).toLowerCase()));

/** The fields that exist only in the server's queries, and those that it compares in its own way. */
export const QUERY_FIELDS = {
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
} satisfies Record<string, QueryTest>;
