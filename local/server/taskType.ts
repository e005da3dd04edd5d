import { ObjectType } from '~/vocabulary/ObjectType';
import type { EntityType } from './entityTypes.ts';
import type { Item } from './Item.ts';
import { isWithin, type ItemStore } from './ItemStore.ts';

/** Fields that change together with the state, and so need no "task:update". */
const FOLLOW_THE_STATE = new Set(['state', 'completeDate', 'isReopened', 'color']);

const isTrue = (value: unknown, wanted: string) => Boolean(value) === (wanted === 'true');
const listOf = (value: unknown) => (Array.isArray(value) ? (value as unknown[]) : []);

export const taskType: EntityType = {
  type: ObjectType.TASK,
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
    return [
      ...(changed.includes('state') ? [`task:set${state[0]?.toUpperCase()}${state.slice(1)}`] : []),
      ...(changed.every((field) => FOLLOW_THE_STATE.has(field)) ? [] : ['task:update']),
    ];
  },
  conditions: {
    titleOrCode: (task, wanted) =>
      [task.title, task.code].some((text) => `${text as string}`.toLowerCase().includes(wanted.toLowerCase())),
    assignUser: (task, wanted) => listOf(task.assignUsers).includes(wanted),
    noAssignUser: (task, wanted) => isTrue(!listOf(task.assignUsers).length, wanted),
    categories: (task, wanted) => wanted.split(',').some((id) => listOf(task.categoryIds).includes(id)),
    noCategories: (task, wanted) => isTrue(!listOf(task.categoryIds).length, wanted),
    assignUserOrg: (task, wanted, items) => listOf(task.assignUsers).some((id) => organizationOf(items, id) === wanted),
    ownerOrg: (task, wanted, items) => organizationOf(items, task.owner) === wanted,
    userAttention: (task, wanted) => listOf(task.mailingList).includes(wanted),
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
