import { AppConfig } from '~/kernel/config/AppConfig';
import type { FeatureSwitch } from '~/kernel/config/Configuration';
import { AppStore } from '~/offline-store/store/AppStore';
import type { FilterDefinition } from '~/page-framework/filters/FilterDefinition';
import { FilterTreeConst } from '~/page-framework/filters/FilterTreeConst';
import { StoreMode } from '~/vocabulary/StoreMode';
import { TaskFiltersType as Key } from './TaskFiltersType';
import { CategoriesFilterValueClass } from './values/CategoriesFilterValueClass';
import {
  BeginDateFilterValueClass,
  EndDateFilterValueClass,
  MonthFilterValueClass,
  WeekFilterValueClass,
} from './values/dateFilterValues';
import { FlagFilterValueClass, OverdueTodayFilterValueClass, TodayFilterValueClass } from './values/flagFilterValues';
import { AssigneeOrgFilterValueClass, OwnerOrgFilterValueClass } from './values/organizationFilterValues';
import { ReportTypeFilterValueClass } from './values/ReportTypeFilterValueClass';
import {
  AssigneeFilterValueClass,
  AuthorFilterValueClass,
  UserAttentionFilterValueClass,
} from './values/userFilterValues';

interface TaskFilterDefinition extends FilterDefinition {
  /** The filter is offered only while this switch of the configuration is on. */
  feature?: FeatureSwitch;
  /** The filter is offered only in this mode of the store. */
  storeMode?: StoreMode;
}

type Look = Partial<Pick<TaskFilterDefinition, 'icon' | 'title' | 'feature' | 'storeMode' | 'uiTestId'>>;

const { GROUP, FILTER } = FilterTreeConst.TYPE;

const titleKey = (name: string) => `project.remarks.filters.${name}`;
const promptKey = (name: string) => `project.remarks.filter.${name}`;

const group = (key: string, icon: string, children: readonly string[]): TaskFilterDefinition => ({
  key,
  type: GROUP,
  icon,
  title: key && titleKey(key),
  prompt: promptKey('selectFilterTitle'),
  children,
});

const filter = (
  key: Key,
  valueProcessor: FilterDefinition['valueProcessor'],
  prompt = '',
  look: Look = {},
): TaskFilterDefinition => ({
  key,
  type: FILTER,
  title: titleKey(key),
  prompt: prompt && promptKey(prompt),
  valueProcessor,
  ...look,
});

/** All filters of task lists, in the order of the popup. */
export const REMARKS_FILTER_DEFINITIONS: readonly TaskFilterDefinition[] = [
  group('', '', [
    ...['groupTime', 'groupReportDate', 'groupOverDue', 'groupOrg'],
    ...[Key.OWNER, Key.ASSIGN_USER, Key.REPORT_TYPE, Key.CATEGORIES, 'groupEmptyFields', Key.USER_ATTENTION],
    ...[Key.IS_REOPENED, Key.IMPORTANT, Key.ON_PLAN, Key.HAVE_PRECEPT, Key.ARCHIVED],
  ]),
  group('groupTime', 'x-icon-access-time', [
    ...[Key.CREATED_DATE_BEGIN, Key.CREATED_DATE_END, Key.DUE_DATE_BEGIN, Key.DUE_DATE_END],
    ...[Key.TODAY, Key.WEEK, Key.MONTH],
  ]),
  filter(Key.CREATED_DATE_BEGIN, new BeginDateFilterValueClass(), 'selectFilterDate'),
  filter(Key.CREATED_DATE_END, new EndDateFilterValueClass(), 'selectFilterDate'),
  filter(Key.DUE_DATE_BEGIN, new BeginDateFilterValueClass(), 'selectFilterDate'),
  filter(Key.DUE_DATE_END, new EndDateFilterValueClass(), 'selectFilterDate'),
  filter(Key.TODAY, new TodayFilterValueClass()),
  filter(Key.WEEK, new WeekFilterValueClass(), 'selectFilterWeek'),
  filter(Key.MONTH, new MonthFilterValueClass(), 'selectFilterMonth'),
  group('groupReportDate', 'x-icon-access-time', [Key.REPORT_DATE_BEGIN, Key.REPORT_DATE_END]),
  filter(Key.REPORT_DATE_BEGIN, new BeginDateFilterValueClass(), 'selectFilterDate'),
  filter(Key.REPORT_DATE_END, new EndDateFilterValueClass(), 'selectFilterDate'),
  group('groupOverDue', 'x-icon-access-time', [Key.OVERDUE_TODAY_DATE, Key.OVERDUE_COMPLETE_DATE]),
  filter(Key.OVERDUE_TODAY_DATE, new OverdueTodayFilterValueClass()),
  filter(Key.OVERDUE_COMPLETE_DATE, new FlagFilterValueClass()),
  group('groupOrg', 'x-icon-home', [Key.ASSIGN_USER_ORG, Key.OWNER_ORG]),
  filter(Key.ASSIGN_USER_ORG, new AssigneeOrgFilterValueClass(), 'selectFilterOrg'),
  filter(Key.OWNER_ORG, new OwnerOrgFilterValueClass(), 'selectFilterOrg'),
  filter(Key.OWNER, new AuthorFilterValueClass(), 'selectFilterUser', { icon: 'x-icon-person' }),
  filter(Key.ASSIGN_USER, new AssigneeFilterValueClass(), 'selectFilterUser', {
    icon: 'x-icon-build',
    title: titleKey('assignUser'),
  }),
  filter(Key.REPORT_TYPE, new ReportTypeFilterValueClass(), 'selectReportType', {
    icon: 'x-icon-file',
    feature: 'taskReportType',
  }),
  filter(Key.CATEGORIES, new CategoriesFilterValueClass(), 'selectFilterCategory', { icon: 'x-icon-tag' }),
  group('groupEmptyFields', 'x-icon-checklist', [Key.UNTITLED]),
  filter(Key.UNTITLED, new FlagFilterValueClass()),
  filter(Key.USER_ATTENTION, new UserAttentionFilterValueClass(), 'selectFilterUser', { icon: 'x-icon-notifications' }),
  filter(Key.IS_REOPENED, new FlagFilterValueClass(), '', { icon: 'x-icon-autorenew' }),
  filter(Key.IMPORTANT, new FlagFilterValueClass(), '', { icon: 'x-icon-notice-fill' }),
  filter(Key.ON_PLAN, new FlagFilterValueClass(), '', { icon: 'x-icon-map' }),
  filter(Key.HAVE_PRECEPT, new FlagFilterValueClass(), '', { icon: 'x-icon-assignment' }),
  filter(Key.ARCHIVED, new FlagFilterValueClass(), '', {
    icon: 'x-icon-archive_icon',
    storeMode: StoreMode.RESTORE,
    uiTestId: 'filterArchived',
  }),
];

/** The filters that the configuration and the mode of the store allow now. */
export const getAvailableFilters = (): FilterDefinition[] =>
  REMARKS_FILTER_DEFINITIONS.filter(
    ({ feature, storeMode }) =>
      (!feature || AppConfig.features[feature]) && (!storeMode || storeMode === AppStore.getMode()),
  );
