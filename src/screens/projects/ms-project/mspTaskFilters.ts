import { ObjectSearch } from '~/kernel/text/ObjectSearch';
import type { MspTask } from '~/offline-store/ms-project/MspTask';
import type { FilterDefinition } from '~/page-framework/filters/FilterDefinition';
import { FilterTreeConst } from '~/page-framework/filters/FilterTreeConst';
import { MspTaskConst } from '~/vocabulary/MspTaskConst';
import { BeginDateFilterValueClass, EndDateFilterValueClass } from '../../tasks/filters/values/dateFilterValues';
import { MspTaskFilterValueClass } from './MspTaskFilterValueClass';

/** Each returns whether a task of the given project passes a filter with this value. */
type Predicate = (task: MspTask, value: unknown, projectId: string) => boolean;

const { GROUP, FILTER } = FilterTreeConst.TYPE;
const SEARCHED_FIELDS = ['name', 'outlinePosition'];

const textOf = (name: string) => `msproject.mspTasks.filters.${name}`;

const filter = (key: string, valueProcessor: FilterDefinition['valueProcessor'], prompt: string): FilterDefinition => ({
  key,
  type: FILTER,
  title: textOf(key),
  prompt: textOf(prompt),
  valueProcessor,
});

/** The values are made anew for each panel: they hold the open pane. */
export function makeMspTaskFilters(): FilterDefinition[] {
  const begin = new BeginDateFilterValueClass();
  const end = new EndDateFilterValueClass();
  return [
    { key: '', type: GROUP, prompt: textOf('selectFilterTitle'), children: ['msptaskTimeGroup', 'project'] },
    {
      key: 'msptaskTimeGroup',
      type: GROUP,
      icon: 'x-icon-access-time',
      title: textOf('msptaskTimeGroup'),
      prompt: textOf('selectFilterTitle'),
      children: ['startDateBegin', 'startDateEnd', 'finishDateBegin', 'finishDateEnd'],
    },
    filter('startDateBegin', begin, 'selectFilterDate'),
    filter('startDateEnd', end, 'selectFilterDate'),
    filter('finishDateBegin', begin, 'selectFilterDate'),
    filter('finishDateEnd', end, 'selectFilterDate'),
    { ...filter('project', new MspTaskFilterValueClass(), 'selectMspTaskObject'), icon: 'x-icon-location-city' },
  ];
}

/** By the key of the filter. A task without the compared date fails. */
export const MSP_TASK_FILTER_PREDICATES: Readonly<Record<string, Predicate>> = {
  startDateBegin: ({ start }, value) => Number(value) <= (start ?? NaN),
  startDateEnd: ({ start }, value) => Number(value) >= (start ?? NaN),
  finishDateBegin: ({ finish }, value) => Number(value) <= (finish ?? NaN),
  finishDateEnd: ({ finish }, value) => Number(value) >= (finish ?? NaN),
  project: (_task, value, projectId) =>
    String(value)
      .split(',')
      .includes(projectId || MspTaskConst.FILTER.EMPTY_PROJECT),
  inName: (task, value) => !value || ObjectSearch.searchInObjectFieldsData(task, SEARCHED_FIELDS, value as string),
};
