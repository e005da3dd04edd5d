import { ObjectType } from '~/vocabulary/ObjectType';
import type { EntityType } from './entityTypes.ts';
import type { Item } from './state/Item.ts';
import { isWithin, type ItemStore } from './state/ItemStore.ts';

/** The fields that need another policy than "task:update"; null for those that change together with the state. */
const FIELD_POLICIES: Readonly<Record<string, string | null>> = {
  state: null,
  completeDate: null,
  isReopened: null,
  color: null,
  assignUsers: 'task:assignUser',
  owner: 'task:assignAuthor',
};

/** Several values of one condition are joined by commas. */
const hasAny = (value: unknown, wanted: string) => wanted.split(',').some((id) => listOf(value).includes(id));
const isTrue = (value: unknown, wanted: string) => Boolean(value) === (wanted === 'true');
const listOf = (value: unknown) => (Array.isArray(value) ? (value as unknown[]) : []);

export const taskType: EntityType = {
  type: ObjectType.TASK,
  keepsCreatedDate: true,
  policies: {
    read: 'task:read',
    create: 'task:create',
    update: 'task:update',
    delete: 'task:delete',
    restore: 'task:restore',
  },
  changePolicies(before, after) {
    const state = String(after.state);
    const changed = Object.keys({ ...before, ...after }).filter(
      (field) => JSON.stringify(before[field]) !== JSON.stringify(after[field]),
    );
    const needed = changed.flatMap((field) => (field in FIELD_POLICIES ? FIELD_POLICIES[field]! : 'task:update') ?? []);
    if (changed.includes('state')) needed.push(`task:set${state[0]?.toUpperCase()}${state.slice(1)}`);
    return [...new Set(needed)];
  },
  conditions: {
    titleOrCode: (task, wanted) =>
      [task.title, task.code].some((text) => `${text as string}`.toLowerCase().includes(wanted.toLowerCase())),
    assignUser: (task, wanted) => hasAny(task.assignUsers, wanted),
    noAssignUser: (task, wanted) => isTrue(!listOf(task.assignUsers).length, wanted),
    categories: (task, wanted) => hasAny(task.categoryIds, wanted),
    noCategories: (task, wanted) => isTrue(!listOf(task.categoryIds).length, wanted),
    assignUserOrg: (task, wanted, items) => listOf(task.assignUsers).some((id) => organizationOf(items, id) === wanted),
    ownerOrg: (task, wanted, items) => organizationOf(items, task.owner) === wanted,
    userAttention: (task, wanted) => hasAny(task.mailingList, wanted),
    onPlan: (task, wanted) => isTrue(task.points, wanted),
    noTitle: (task, wanted) => isTrue(!task.title, wanted),
    noNtd: (task, wanted) => isTrue(!task.docNumber, wanted),
    isArchived: (task, wanted) => isTrue(task.archivedDate, wanted),
    overDueActualCompleteDate: (task, wanted) =>
      isTrue(Number(task.completeDate ?? 0) > Number(task.dueDate ?? Infinity), wanted),
    havePrecept: (task, wanted, items) => isTrue(items.childrenOf(task, ObjectType.ATTACHMENT).some(isReport), wanted),
  },
  complete(task, before, items) {
    const wasReopened = before && before.state !== 'opened' && task.state === 'opened';
    return {
      state: 'opened',
      points: null,
      categoryIds: [],
      mailingList: [],
      important: false,
      ...task,
      code: task.code && task.code !== '***' ? task.code : nextCode(task, items),
      isReopened: Boolean(wasReopened || task.isReopened),
      projectsPath: task.ancestry?.match(/\/[^/]+:PROJECT/g)?.join('') ?? '',
      lastModifiedDate: Date.now(),
    };
  },
};

/** True for an attachment that was generated from the task. Uploads have the type "OTHER". */
export function isReport({ attachmentType }: Item): boolean {
  return Boolean(attachmentType) && attachmentType !== 'OTHER';
}

function organizationOf(items: ItemStore, userId: unknown): unknown {
  return items.get(ObjectType.USER, String(userId))?.organizationId;
}

/** Tasks are numbered within their topmost project. */
function nextCode({ ancestry = '/' }: Item, items: ItemStore): string {
  const root = /^.*?:PROJECT/.exec(ancestry)?.[0] ?? '/';
  const codes = items.ofType(ObjectType.TASK).filter((task) => isWithin(task.ancestry, root));
  return String(Math.max(0, ...codes.map(({ code }) => Number(code) || 0)) + 1);
}
