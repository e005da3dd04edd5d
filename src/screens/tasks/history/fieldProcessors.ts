import { DateUtils } from '~/kernel/dates/DateUtils';
import { TextUtils } from '~/kernel/text/TextUtils';
import { translate } from '~/i18n/translate';
import type { taskFields } from '~/entities/task/Task';
import { toDueDay } from '~/entities/task/toDueDay';
import { ContractsCollection } from '~/offline-store/collections/ContractsCollection';
import { JobTypesCollection } from '~/offline-store/collections/JobTypesCollection';
import type { StoreItem } from '~/offline-store/storage/StoreItem';
import { ObjectType } from '~/vocabulary/ObjectType';
import { toOwner } from '../rows/owners';
import { ActivityUtils } from './ActivityUtils';
import { words } from './words';

/** The names of the categories that a history mentions. */
export type CategoryNames = ReadonlyMap<string, string>;

interface Shown {
  /** Empty when the field was emptied. */
  value: string;
  /** Whether the change alone is worth opening its entry for. */
  expandable: boolean;
}

/** Turns the new value of a field into what is shown. Null or undefined means that the field was emptied. */
type Processor = (value: unknown, categories: CategoryNames) => Shown;

const show = (value: string): Shown => ({ value, expandable: Boolean(value) });
const listNames = (value: unknown, nameOf: (id: string) => string): Shown =>
  show(ActivityUtils.getChangesIds(value).map(nameOf).join(', '));

const text: Processor = (value) => show(TextUtils.removeUnnecessarySpaces(value ?? ''));
const users: Processor = (value) => listNames(value, (id) => toOwner(id).name);
const categoryNames: Processor = (value, categories) => listNames(value, (id) => categories.get(id) ?? id);
const day: Processor = (value) => show(value ? DateUtils.getDateMonthAndYear(Number(value)) : '');

/** An item that the user may no longer see keeps its id. */
const nameIn =
  (collection: { getItemById: (id: string) => StoreItem | undefined }): Processor =>
  (value, categories) => {
    const id = TextUtils.removeUnnecessarySpaces(value ?? '');
    const item = collection.getItemById(id);
    return text(item?.number ?? item?.name ?? id, categories);
  };

const STATES = ['opened', 'completed', 'verified'] as const;

function state(value: unknown): Shown {
  const known = STATES.find((each) => each === String(value).toLowerCase());
  return show(known ? translate.getTranslate(`edit-task.state.${known}`) : '');
}

const important: Processor = (value) => ({
  value: value ? words.text('activity.yes') : '',
  expandable: false,
});

const place: Processor = (value) => {
  const point: unknown = Array.isArray(value) ? value[0] : value;
  const entries = point instanceof Object ? Object.entries(point) : [];
  return {
    value: entries.map(([axis, at]) => `${axis}: ${Math.round(Number(at))}`).join(', '),
    expandable: false,
  };
};

/**
 * Every field of a task, with null for those that the history does not show. Events may use other names too, such as
 * `assignUser`.
 */
export const TaskActivityFieldProcessor = {
  assignUsers: users,
  assignUser: users,
  assignedUser: users,
  owner: users,
  mailingList: users,
  categoryIds: categoryNames,
  categories: categoryNames,
  dueDate: (value, categories) => day(value && toDueDay(Number(value)), categories),
  completeDate: day,
  reportDate: day,
  title: text,
  description: text,
  proposal: text,
  code: text,
  location: text,
  comments: text,
  docTitle: text,
  docNumber: text,
  docDescription: text,
  contractId: nameIn(ContractsCollection),
  jobTypeId: nameIn(JobTypesCollection),
  state,
  important,
  points: place,
  color: null,
  clonedFromId: null,
  actDate: null,
  actNumber: null,
  reportType: null,
  objectId: null,
  projectId: null,
  projectsPath: null,
  lastModifiedDate: null,
  isReopened: null,
  docContent: null,
  docURL: null,
} satisfies Record<keyof typeof taskFields, Processor | null> & Record<string, Processor | null>;

const getFieldsShownBy = (processor: Processor): string[] =>
  Object.entries(TaskActivityFieldProcessor).flatMap(([name, own]) => (own === processor ? name : []));

/** The values of these fields are ids, and the names behind them have to be read first. */
export const USER_FIELDS = getFieldsShownBy(users);
export const CATEGORY_FIELDS = getFieldsShownBy(categoryNames);

/** A marked picture replaces the file. */
export const AttachmentActivityFieldProcessor = {
  urlToFile: (value: unknown) => ({ value: typeof value === 'string' ? value : '', expandable: false }),
} satisfies Record<string, Processor>;

/** The names of the fields that are shown. */
type Shows<Table> = { [Name in keyof Table]: Table[Name] extends null ? never : Name }[keyof Table];

export type HistoryField = Shows<typeof TaskActivityFieldProcessor> | Shows<typeof AttachmentActivityFieldProcessor>;

export interface ActivityChange extends Shown {
  field: HistoryField;
}

const processors = {
  [ObjectType.TASK]: TaskActivityFieldProcessor,
  [ObjectType.ATTACHMENT]: AttachmentActivityFieldProcessor,
  [ObjectType.COMMENT]: {},
};

/** The types whose events belong to the history of a task. */
export type HistoryType = keyof typeof processors;

export const isHistoryType = (type: string): type is HistoryType => type in processors;

/** Returns nothing for a field that the history does not show. */
export function getChangesStructure(
  type: HistoryType,
  field: string,
  value: unknown,
  categories: CategoryNames,
): ActivityChange | undefined {
  const ofType: Readonly<Partial<Record<HistoryField, Processor | null>>> = processors[type];
  const known = Object.hasOwn(ofType, field) ? (field as HistoryField) : undefined;
  const shown = known && ofType[known]?.(value, categories);
  return shown && { field: known!, ...shown };
}
