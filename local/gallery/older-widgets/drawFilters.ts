/*
 * Draws a filter panel that offers one filter for each kind of selection pane, and one plain flag.
 * Each filter joins a definition, which holds its place, icon and title, with a value processor of
 * the same key. The processors wrap a pane together with a function that reads its choices. After
 * each change the panel is asked for its enabled filters, and their keys are said.
 */
import { translate } from '~/i18n/translate';
import { TaskReportType } from '~/offline-store/project-tree/TaskReportType';
import type { Elements } from '~/page-framework/dom/dom';
import type { FilterDefinition, ValueProcessor } from '~/page-framework/filters/FilterDefinition';
import { FiltersPanelClass } from '~/page-framework/filters/FiltersPanelClass';
import { FilterTreeConst } from '~/page-framework/filters/FilterTreeConst';
import { CategorySelectionPaneClass } from '~/page-framework/selection/CategorySelectionPaneClass';
import { FormatSelectionPaneClass } from '~/page-framework/selection/FormatSelectionPaneClass';
import { OrganizationSelectionPaneClass } from '~/page-framework/selection/OrganizationSelectionPaneClass';
import { ProjectSelectionPaneClass } from '~/page-framework/selection/ProjectSelectionPaneClass';
import { ReportTypeSelectionPaneClass } from '~/page-framework/selection/ReportTypeSelectionPaneClass';
import { UserSelectionPaneClass } from '~/page-framework/selection/UserSelectionPaneClass';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { Say } from '../older-lists/OlderSamples';
import { readAll } from '../older-lists/readAll';
import { t } from '../t';
import { paneProcessor } from './paneProcessor';

const { TYPE, STATE } = FilterTreeConst;

/**
 * A filter that is just on or off: it has no pane, its value is true, and its texts are empty as
 * there is nothing more to show.
 */
const flag: ValueProcessor<boolean> = {
  toInternalValue: Boolean,
  toExternalValue: Boolean,
  toViewValue: () => '',
  toFilterViewValue: () => ({ value: '' }),
  toPopupViewValue: () => ({ value: '' }),
  getValue: () => true,
};

/**
 * Returns a function, so nothing is read until the processor calls it.
 */
const stored = (type: ObjectType) => () => readAll(type);
/**
 * The counterpart of stored for choices known in the code. It is async to have the same shape, and
 * names the ids only when called.
 */
const fixed = (ids: string[], nameOf: (id: string) => string) => async () =>
  ids.map((id) => ({ id, name: nameOf(id) }));
const idsOf = (items: { id: string }[]) => items.map(({ id }) => id);

/**
 * The panes are filled in different ways: users and organisations take ids, categories and
 * projects take whole objects, and the report pane fills itself without arguments.
 */
function makeProcessors() {
  // The id becomes part of the translation key, so "img" is named by
  // "attachments.filter.format-img".
  const formats = fixed(['img', 'docs'], (id) => translate.getTranslate(`attachments.filter.format-${id}`));
  const reportTypes = fixed(TaskReportType.getTypes(), TaskReportType.getTranslate);
  return {
    user: paneProcessor(new UserSelectionPaneClass(), stored(ObjectType.USER), (pane, all) => pane.setList(idsOf(all))),
    organization: paneProcessor(new OrganizationSelectionPaneClass(), stored(ObjectType.ORGANIZATION), (pane, all) =>
      pane.setList(idsOf(all)),
    ),
    category: paneProcessor(new CategorySelectionPaneClass(), stored(ObjectType.CATEGORY), (pane, all) =>
      pane.setList(all),
    ),
    project: paneProcessor(new ProjectSelectionPaneClass(), stored(ObjectType.PROJECT), (pane, all) =>
      pane.setList(all),
    ),
    report: paneProcessor(new ReportTypeSelectionPaneClass(), reportTypes, (pane) => pane.fillList()),
    format: paneProcessor(new FormatSelectionPaneClass(), formats),
    important: flag,
  };
}

function makeDefinitions(): FilterDefinition[] {
  // Made once for each drawing, so a redrawn sample starts with new panes.
  const processors = makeProcessors();
  const prompt = t('Выберите значение', 'Choose a value');
  // The key picks the processor as well, and its type makes a key without a processor a compile
  // error.
  const filter = (key: keyof typeof processors, icon: string, title: string): FilterDefinition => {
    return { key, type: TYPE.FILTER, icon, title, prompt, valueProcessor: processors[key] };
  };
  // Children are plain strings that must match the key of a definition below. Here "people" is
  // itself a group, and leads on to "user" and "organization".
  const top = ['people', 'category', 'project', 'report', 'format', 'important'];
  return [
    { key: '', type: TYPE.GROUP, prompt: t('Что показать в списке?', 'What shall the list show?'), children: top },
    {
      key: 'people',
      type: TYPE.GROUP,
      icon: 'x-icon-users',
      title: t('Участники', 'People'),
      children: ['user', 'organization'],
    },
    filter('user', 'x-icon-person', t('Автор', 'Author')),
    filter('organization', 'x-icon-work', t('Организация', 'Organisation')),
    filter('category', 'x-icon-tag', t('Категория', 'Category')),
    filter('project', 'x-icon-location-city', t('Объект', 'Project')),
    filter('report', 'x-icon-assignment', t('Тип документа', 'Report type')),
    filter('format', 'x-icon-file', t('Формат', 'Format')),
    filter('important', 'x-icon-assistant-photo', t('Важные', 'Important')),
  ];
}

/** A filter for each kind of selection pane. */
export function drawFilters(content: Elements, say: Say): void {
  const panel = new FiltersPanelClass();
  panel.init({
    availableFilters: makeDefinitions(),
    // With the format and the flag enabled, this says the two keys "format" and "important",
    // parted by a space.
    onChange: () => say(Object.keys(panel.getEnabledFilters()).join(' ')),
  });
  panel.prepareContent(content);
  // Starts with one filter switched on; its value has to be one of the ids given to formats.
  panel.updateFilters({ format: { state: STATE.ENABLED, value: 'img' } });
}
