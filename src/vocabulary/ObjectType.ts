/** The names of the entity types: of contexts, local tables, REST resources and the `objectType` of server events. */
export const ObjectType = {
  PERMISSION: 'permission',
  PROJECT: 'project',
  FOLDER: 'folder',
  PLAN: 'plan',
  SHEET: 'sheet',
  SHEET_RELATION: 'sheetRelation',
  CATEGORY: 'category',
  TASK: 'task',
  USER: 'user',
  ROLE: 'role',
  COMMENT: 'comment',
  ATTACHMENT: 'attachment',
  ORGANIZATION: 'organization',
  ANNOTATION: 'annotation',
  FAVORITE: 'favorite',
  ASSIGNMENT: 'assignment',
  NORMATIVE: 'normative',
  NORMATIVE_GROUP: 'normative_group',
  CONTRACT: 'contract',
  JOB_TYPE: 'jobType',
  BIM_OBJECT: 'bimObject',
  REPORT: 'report',
  REPORT_TEMPLATE: 'reportTemplate',
  STRAPI_REPORT_TEMPLATE: 'strapiReportTemplate',
  DOCUMENT: 'document',
  FORGE_DOCUMENT: 'forgeDocument',
  INSPECTION_REQUEST: 'inspectionRequest',
  INSPECTION_REQUEST_TYPE: 'inspectionRequestType',
  CALENDAR_EVENT: 'calendarEvent',
  FORM: 'form',
  FORM_INSTANCE: 'formInstance',
  CHECKBOARD: 'checkboard',
  TAG: 'tag',
  HOOK: 'hook',
  VIEW: 'view',
  MENU_ITEM: 'menuItem',
  DICTIONARY: 'dictionary',
  FEED: 'feed',
  MSP_TASK: 'mspTask',
  CHECKLIST: 'checklist',
} as const;

export type ObjectType = (typeof ObjectType)[keyof typeof ObjectType];

const NAMES = new Set<unknown>(Object.values(ObjectType));

/** Checks a type's name that is plain text, as in an ancestry path or a record of the older store. */
export const isObjectType = (name: unknown): name is ObjectType => NAMES.has(name);

const BY_LOWER_CASE = new Map<string, ObjectType>(Object.values(ObjectType).map((type) => [type.toLowerCase(), type]));

/** The type that a segment of an ancestry path names in capitals, or a parsed path in lower case. */
export const findObjectType = (name: string): ObjectType | undefined => BY_LOWER_CASE.get(name.toLowerCase());
