import type { LoggerClass } from '~/kernel/base/LoggerClass';
import { EmptyFieldSpecification } from '~/data/core/specification/EmptyFieldSpecification';
import { FieldSpecification } from '~/data/core/specification/FieldSpecification';
import { FilterProcessor } from '~/data/core/specification/FilterProcessor';
import { type Operator, Operators } from '~/data/core/specification/Operators';
import type { Specification } from '~/data/core/specification/Specification';
import type { taskFields } from '~/entities/task/Task';
import { RemarksFiltersConst } from '~/vocabulary/RemarksFiltersConst';
import { TaskState } from '~/vocabulary/TaskState';
import type { QUERY_FIELDS } from './QUERY_FIELDS';
import { TaskFiltersType as Key } from './TaskFiltersType';

type Method = (value: unknown) => Specification[];

/** A task is also tested without the server, which needs the field itself or a test for it. */
type FilterField = keyof typeof taskFields | keyof typeof QUERY_FIELDS | 'createdDate';

const { EMPTY_ASSIGN_USER, EMPTY_CATEGORY } = RemarksFiltersConst;
const { EQ, GTE, LTE, LT } = Operators;

const field =
  (name: FilterField, operator: Operator = EQ): Method =>
  (value) => [new FieldSpecification(name, operator, value)];

/**
 * A due date is the end of its day where it was entered, and that day ends last in Kaliningrad, two hours before UTC.
 */
const LAST_ZONE_MINUTES = 2 * 60;
const due =
  (operator: Operator): Method =>
  (value) => {
    const time = Number(value);
    const offset = -new Date(time).getTimezoneOffset();
    return field('dueDate', operator)(time + Math.max(0, offset - LAST_ZONE_MINUTES) * 60_000);
  };

/** Expects two times that are joined by a comma. */
const createdWithin: Method = (value) => {
  if (typeof value !== 'string') return [new EmptyFieldSpecification('')];
  const [from, to] = value.split(',').map(Number);
  return [new FieldSpecification('createdDate', GTE, from), new FieldSpecification('createdDate', LTE, to)];
};

/** `marker` asks for tasks without a value. */
const fieldOrNone =
  (name: FilterField, marker: string, noneField: FilterField): Method =>
  (value) =>
    value === marker ? field(noneField)(true) : field(name)(value);

/** What the server is asked for each filter. Many of these fields exist only in its queries. */
const METHODS: Readonly<Record<Key, Method>> = {
  [Key.CREATED_DATE_BEGIN]: field('createdDate', GTE),
  [Key.CREATED_DATE_END]: field('createdDate', LTE),
  [Key.DUE_DATE_BEGIN]: due(GTE),
  [Key.DUE_DATE_END]: due(LTE),
  [Key.TODAY]: createdWithin,
  [Key.WEEK]: createdWithin,
  [Key.MONTH]: createdWithin,
  [Key.REPORT_DATE_BEGIN]: field('reportDate', GTE),
  [Key.REPORT_DATE_END]: field('reportDate', LTE),
  [Key.OVERDUE_TODAY_DATE]: (dayStart) => [...due(LT)(dayStart), ...field('state')(TaskState.OPENED)],
  [Key.OVERDUE_COMPLETE_DATE]: field('overDueActualCompleteDate'),
  [Key.ASSIGN_USER_ORG]: field('assignUserOrg'),
  [Key.OWNER_ORG]: field('ownerOrg'),
  [Key.OWNER]: field('owner'),
  [Key.ASSIGN_USER]: fieldOrNone('assignUser', EMPTY_ASSIGN_USER, 'noAssignUser'),
  [Key.REPORT_TYPE]: field('reportType'),
  [Key.CATEGORIES]: fieldOrNone('categories', EMPTY_CATEGORY, 'noCategories'),
  [Key.NONTD]: field('noNtd'),
  [Key.UNTITLED]: field('noTitle'),
  [Key.USER_ATTENTION]: field('userAttention'),
  [Key.IS_REOPENED]: field('isReopened'),
  [Key.IMPORTANT]: field('important'),
  [Key.ON_PLAN]: field('onPlan'),
  [Key.HAVE_PRECEPT]: field('havePrecept'),
  [Key.ARCHIVED]: field('isArchived'),
};

/** Turns the user's task filters into the conditions of a request. */
export class TaskFilterProcessor extends FilterProcessor {
  constructor(logger: Pick<LoggerClass, 'error'>) {
    super(METHODS, logger);
  }
}
