import { translate } from '~/i18n/translate';
import { dom } from '~/page-framework/dom/dom';
import { drawTemplate } from '~/page-framework/dom/drawTemplate';
import { watchScope } from '~/page-framework/dom/watchScope';
import type { FilterDefinition, ValueProcessor } from '~/page-framework/filters/FilterDefinition';
import { FilterTreeConst } from '~/page-framework/filters/FilterTreeConst';
import { ChoiceSelectionPaneClass } from '~/page-framework/selection/ChoiceSelectionPaneClass';

const { TYPE } = FilterTreeConst;

/**
 * The common part of filters whose value is picked in a pane. The pane is drawn at each opening, in the current
 * language.
 */
const withPane = <Value>(toText: (value: Value) => string) => ({
  isRequireOpenPane: true,
  toInternalValue: (stored: unknown) => stored as Value,
  toExternalValue: (value: Value) => value,
  toViewValue: toText,
  toFilterViewValue: (value: Value) => ({ value: toText(value) }),
  toPopupViewValue: (value: Value) => ({ value: toText(value) }),
});

function nameProcessor(): ValueProcessor<string> {
  const scope = { attrName: '' };
  let watcher: { destroy(): void } | undefined;
  return {
    ...withPane<string>(String),
    getElement() {
      const element = drawTemplate('selection/attr-name-selection');
      watcher?.destroy();
      watcher = watchScope(element, scope);
      return element;
    },
    setValue: (value) => void (scope.attrName = value),
    getValue: () => scope.attrName.trim(),
    isSelected: () => Boolean(scope.attrName.trim()),
  };
}

function choiceProcessor(name: string, values: readonly string[]): ValueProcessor<string[] | ''> {
  const titleOf = (value: string) => (value ? `project.filter.${name}-${value}` : 'project.filter.empty');
  const choices = [...values, ''].map((id) => ({ id, title: titleOf(id) }));
  const pane = new ChoiceSelectionPaneClass(choices, { isMultiple: true });
  const toText = (chosen: string[] | '') => (chosen || []).map((id) => translate.getTranslate(titleOf(id))).join(' / ');
  return {
    ...withPane(toText),
    getElement() {
      const element = dom.parse('<div></div>');
      pane.prepareContent(element);
      return element;
    },
    setValue: (chosen) => pane.setSelected(chosen || []),
    getValue: () => pane.getSelected(),
    isSelected: () => pane.getSelected().length > 0,
  };
}

/** The filters of the works page: by the attributes that a project's settings hold. */
export function makeWorksFilters(): FilterDefinition[] {
  const filters = [
    { key: 'attrName', icon: 'x-icon-tag', valueProcessor: nameProcessor() },
    {
      key: 'attrStatus',
      icon: 'x-icon-build',
      valueProcessor: choiceProcessor('status', ['buildStage', 'carryToMorvel']),
    },
    {
      key: 'attrContract',
      icon: 'x-icon-assignment',
      valueProcessor: choiceProcessor('contract', ['directContract', 'agentsAssignment']),
    },
  ];
  return [
    { key: '', type: TYPE.GROUP, children: filters.map(({ key }) => key) },
    ...filters.map((filter) => {
      const title = `project.filter.${filter.key}`;
      return { ...filter, type: TYPE.FILTER, title, prompt: title };
    }),
  ];
}
