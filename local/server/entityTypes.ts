import { ObjectType } from '~/vocabulary/ObjectType';

export type Action = 'read' | 'create' | 'update' | 'delete' | 'restore';

export interface EntityType {
  /** The name in events and records, and the address unless `path` says otherwise. */
  type: string;
  path?: string;
  /** The policy that each action needs on the item's path; an action that is missing is open to every user. */
  policies?: Partial<Record<Action, string>>;
}

function rights(word: string, ...actions: Action[]): Partial<Record<Action, string>> {
  return Object.fromEntries(actions.map((action) => [action, `${word}:${action}`]));
}

const ofPlans = { read: 'plan:read', create: 'plan:update', update: 'plan:update', delete: 'plan:update' };

/** What the main server answers by the common resource. A further type is one line here. */
export const mainTypes: EntityType[] = [
  { type: ObjectType.PROJECT, policies: rights('project', 'read', 'create', 'update', 'delete', 'restore') },
  { type: ObjectType.FOLDER, policies: rights('folder', 'read', 'create', 'update', 'delete', 'restore') },
  { type: ObjectType.PLAN, policies: rights('plan', 'read', 'create', 'update', 'delete', 'restore') },
  { type: ObjectType.SHEET, policies: ofPlans },
  { type: ObjectType.SHEET_RELATION, path: '/sheet-relation', policies: ofPlans },
  { type: ObjectType.TASK, policies: rights('task', 'read', 'create', 'update', 'delete', 'restore') },
  { type: ObjectType.COMMENT, policies: rights('comment', 'read', 'create', 'delete') },
  { type: ObjectType.ATTACHMENT, policies: rights('attachment', 'read', 'create', 'delete', 'restore') },
  { type: ObjectType.ANNOTATION, policies: { read: 'plan:read', ...rights('annotation', 'create', 'delete') } },
  { type: ObjectType.CATEGORY, policies: rights('category', 'create', 'update', 'delete') },
  { type: ObjectType.USER },
  { type: ObjectType.ORGANIZATION },
  { type: ObjectType.ROLE },
  { type: ObjectType.PERMISSION },
  { type: ObjectType.ASSIGNMENT },
  { type: ObjectType.FAVORITE },
];

export const platformTypes: EntityType[] = [];
