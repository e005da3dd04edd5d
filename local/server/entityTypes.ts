import { ObjectType } from '~/vocabulary/ObjectType';
import type { Changes } from './state/Changes.ts';
import { entityPath } from './state/entityPath.ts';
import type { Item } from './state/Item.ts';
import type { ItemStore } from './state/ItemStore.ts';
import { bimType } from './bimType.ts';
import { calendarEventType, inspectionRequestType } from './inspectionTypes.ts';
import { taskType } from './taskType.ts';

export type Action = 'read' | 'create' | 'update' | 'delete' | 'restore';

export interface EntityType {
  /** The name in events and records, and the address unless `path` says otherwise. */
  type: string;
  path?: string;
  /** The policy that each action needs on the item's path; an action that is missing is open to every user. */
  policies?: Partial<Record<Action, string>>;
  /** Returns the policies that a given change needs. Overrides `policies.update`. */
  changePolicies?: (before: Item, after: Item, userId: string) => string[];
  /** The field that names the one user who sees the record. */
  personal?: 'owner' | 'userId';
  /** The record counts everywhere, so its policies are needed at the root and not on some project. */
  isGlobal?: true;
  /** The record has no place below another: its `parentId` is a field like any other. */
  isOutsideTree?: true;
  /** A record counts from when the user has written it, which may be long before it arrives. */
  keepsCreatedDate?: true;
  /** Deleting is final; the other types go to the archive. */
  erases?: true;
  /** Filters for query parameters that are not fields of the record. */
  conditions?: Record<string, (item: Item, wanted: string, items: ItemStore) => boolean>;
  /** Fills in what only the server knows; `before` is missing for a new record. */
  complete?: (item: Item, before: Item | undefined, items: ItemStore, userId: string) => Item;
  /** Changes what depends on a record that was created or changed. */
  afterwards?: (item: Item, changes: Changes, items: ItemStore) => void;
}

function rights(word: string, ...actions: Action[]): Partial<Record<Action, string>> {
  return Object.fromEntries(actions.map((action) => [action, `${word}:${action}`]));
}

/** Everybody reads, and one policy covers every change. */
function toAll(policy: string): EntityType['policies'] {
  return { create: policy, update: policy, delete: policy, restore: policy };
}

/** Moving something needs a right of its own. */
function orMove(policy: string): EntityType['changePolicies'] {
  return (before, after) => [before.ancestry === after.ancestry ? policy : 'ancestry:update'];
}

const hasInTexts = ({ maskedTitle, maskedDescription }: Item, wanted: string): boolean =>
  [maskedTitle, maskedDescription].some((text) => `${text as string}`.toLowerCase().includes(wanted.toLowerCase()));

/** The topmost projects belong to the organisation that runs the deployment. */
function belowOrganization(project: Item, _before: Item | undefined, items: ItemStore): Item {
  const organization = items.ofType(ObjectType.ORGANIZATION).find(({ isMain }) => isMain);
  return project.ancestry === '/' && organization ? { ...project, ancestry: entityPath(organization) } : project;
}

const ofPlans = { read: 'plan:read', create: 'plan:update', update: 'plan:update', delete: 'plan:update' };
const ofRelations = { ...ofPlans, create: 'plan:relation:update', delete: 'plan:relation:update' };

/** The types that the main server serves through `resource`. To add a type, add a line. */
export const mainTypes: EntityType[] = [
  {
    type: ObjectType.PROJECT,
    policies: rights('project', 'read', 'create', 'update', 'delete', 'restore'),
    changePolicies: orMove('project:update'),
    complete: belowOrganization,
  },
  {
    type: ObjectType.FOLDER,
    policies: rights('folder', 'read', 'create', 'update', 'delete', 'restore'),
    changePolicies: orMove('folder:update'),
  },
  {
    type: ObjectType.PLAN,
    policies: rights('plan', 'read', 'create', 'update', 'delete', 'restore'),
    changePolicies: orMove('plan:update'),
  },
  { type: ObjectType.SHEET, policies: ofPlans },
  { type: ObjectType.SHEET_RELATION, path: '/sheet-relation', policies: ofRelations },
  taskType,
  {
    type: ObjectType.COMMENT,
    policies: { ...rights('comment', 'read', 'create', 'delete'), update: 'comment:delete' },
    keepsCreatedDate: true,
  },
  {
    type: ObjectType.ATTACHMENT,
    policies: { ...rights('attachment', 'read', 'create', 'delete', 'restore'), update: 'attachment:delete' },
  },
  {
    type: ObjectType.ANNOTATION,
    policies: { ...rights('annotation', 'create', 'delete'), read: 'plan:read', update: 'annotation:create' },
  },
  { type: ObjectType.CATEGORY, policies: rights('category', 'read', 'create', 'update', 'delete') },
  {
    type: ObjectType.NORMATIVE,
    policies: rights('normative', 'read', 'create', 'update', 'delete'),
    // A search names both fields, and finds what either of them contains.
    conditions: { maskedTitle: hasInTexts, maskedDescription: hasInTexts },
  },
  {
    type: ObjectType.NORMATIVE_GROUP,
    path: '/normative/group',
    policies: rights('normative', 'read', 'create', 'update', 'delete'),
  },
  {
    type: ObjectType.USER,
    isGlobal: true,
    policies: { create: 'user:add', update: 'user:update', delete: 'user:delete', restore: 'user:restore' },
    changePolicies: ({ id }, _after, userId) => (id === userId ? [] : ['user:update']),
    // The app patches settings one by one, which needs the record to be there.
    complete: (user) => ({ settings: {}, ...user }),
  },
  {
    type: ObjectType.ORGANIZATION,
    policies: rights('org', 'create', 'update', 'delete', 'restore'),
    // The records of its people hold its name. No event tells of that.
    afterwards: ({ id, name }, _changes, items) => {
      const people = items.ofType(ObjectType.USER).filter(({ organizationId }) => organizationId === id);
      for (const user of people) items.put({ ...user, organization: name });
    },
  },
  { type: ObjectType.ROLE, policies: rights('group', 'create', 'update', 'delete') },
  { type: ObjectType.ASSIGNMENT, isGlobal: true, policies: toAll('group:users:update') },
  {
    type: ObjectType.PERMISSION,
    isGlobal: true,
    personal: 'userId',
    erases: true,
    policies: toAll('user:permission:update'),
  },
  { type: ObjectType.FAVORITE, personal: 'owner', erases: true },
  { type: ObjectType.CONTRACT, path: '/1c/contract', policies: { ...toAll('1c:update'), read: 'contract:read' } },
  { type: ObjectType.DOCUMENT },
  {
    type: ObjectType.REPORT,
    policies: { ...rights('report', 'create', 'delete'), read: 'project:read', update: 'report:delete' },
    conditions: { name: ({ name }, wanted) => `${name as string}`.toLowerCase().includes(wanted.toLowerCase()) },
  },
  bimType,
];

/** Hooks and views run in everybody's app. They have no policy of their own, so an administrator's is used. */
const ofScripts = { isGlobal: true, policies: toAll('group:permission:update') } as const;

export const platformTypes: EntityType[] = [
  { type: ObjectType.FORM, path: '/forms', erases: true },
  { type: ObjectType.FORM_INSTANCE, path: '/form-instances', isOutsideTree: true, erases: true },
  { type: ObjectType.HOOK, path: '/hooks', erases: true, ...ofScripts },
  { type: ObjectType.TAG, path: '/tags', erases: true },
  { type: ObjectType.CHECKBOARD, path: '/checkboards', erases: true },
  { type: ObjectType.VIEW, path: '/views', erases: true, ...ofScripts },
  { type: ObjectType.MENU_ITEM, path: '/menu-items', erases: true },
  { type: ObjectType.STRAPI_REPORT_TEMPLATE, path: '/report-templates', erases: true, ...ofScripts },
  { type: ObjectType.FORGE_DOCUMENT, path: '/forge-documents', erases: true },
  inspectionRequestType,
  { type: ObjectType.INSPECTION_REQUEST_TYPE, path: '/inspection-schedule-request-types', erases: true },
  calendarEventType,
];

/** Schedules have no address of their own: they come with the manifest, and change by commands of the older stream. */
export const mspTaskType: EntityType = {
  type: ObjectType.MSP_TASK,
  policies: rights('mspTask', 'read', 'update'),
  complete: (task) => ({ ...task, modifiedDate: Date.now() }),
};

export const entityTypes = new Map(
  [...mainTypes, ...platformTypes, mspTaskType].map((entityType) => [entityType.type, entityType]),
);
