/*
 * Draws the small controls of the older pages, each into its own element of the content, and
 * reports what the user does with them through say. The drop-down lists and the tabs have
 * functions of their own; the search, the field, the button and the upload are set up in
 * drawControls.
 */
import type { Elements } from '~/page-framework/dom/dom';
import { SearchInputPaneClass } from '~/page-framework/lists/search/SearchInputPaneClass';
import { DropDownSelectHost } from '~/page-framework/selection/DropDownSelectHost';
import { ButtonPaneClass } from '~/page-framework/widgets/ButtonPaneClass';
import { HideablePanesClass } from '~/page-framework/widgets/HideablePanesClass';
import { InputFieldApplyClass } from '~/page-framework/widgets/InputFieldApplyClass';
import { SimpleUploadButton } from '~/page-framework/widgets/SimpleUploadButton';
import { type ToggleItem, ToggleListClass } from '~/page-framework/widgets/ToggleListClass';
import type { Say } from '../older-lists/OlderSamples';
import { t } from '../t';

type Titled = ToggleItem & { title: string };

class TitledToggles extends ToggleListClass<Titled> {
  protected override _createNewItem(item: Titled): Titled {
    // The item is spread first to keep its title, and the fields made by the base class come after
    // it, so they win where both have one.
    return { ...item, ...super._createNewItem(item) };
  }
}

function drawSelects(content: Elements, say: Say): void {
  // A function, so that each of the two lists gets its own array and objects.
  const sortOptions = () => [
    { id: 1, icon: 'x-icon-access-time', text: t('Сначала новые', 'Newest first') },
    { id: 2, icon: 'x-icon-assignment-late', text: t('По сроку', 'By due date') },
    { id: 3, icon: 'x-icon-person', text: t('По ответственному', 'By assignee') },
  ];
  const [order, locked] = [new DropDownSelectHost(), new DropDownSelectHost()];
  order.init({ name: 'sample-order', sortOptions: sortOptions(), onSelect: ({ text }) => say(text) });
  order.prepareContent(content.find('.sample-order'));
  // Starts on option 3, "By assignee", and canSelect refuses any other choice.
  locked.init({ needSaveToLs: false, defaultSelectItem: 3, sortOptions: sortOptions(), canSelect: () => false });
  locked.prepareContent(content.find('.sample-locked'));
}

function drawTabs(content: Elements): void {
  const panes = new HideablePanesClass({ empty: '.sample-empty', failed: '.sample-failed' });
  // The failed pane starts hidden to agree with the tabs, where "empty" is the one turned on.
  panes.init({ failed: { scopeDefaults: { isHidden: true } } });
  panes.prepareContent(content);
  const tabs = new TitledToggles();
  tabs.init({
    items: [
      { id: 'empty', title: t('Пусто', 'Empty'), isTurnedOn: true },
      { id: 'failed', title: t('Ошибка', 'Failed') },
    ],
    // A tab may be turned on but not off by a tap, so one stays chosen.
    canChangeState: (_, isWantedOn) => isWantedOn,
    onItemOn: (id) => {
      // The computed key comes last and overrides its false: for "failed" the result is empty
      // false, failed true.
      tabs.setItemsState({ empty: false, failed: false, [id]: true });
      panes.showOnly(String(id));
    },
  });
  tabs.prepareContent(content.find('.simple-tabs'));
}

/** Drop-down lists, toggles, fields and buttons. */
export function drawControls(content: Elements, say: Say): void {
  drawSelects(content, say);
  drawTabs(content);

  const search = new SearchInputPaneClass();
  search.init({ scopeDefaults: { placeholder: 'attachments.filter.searchPl' }, onChange: say });
  search.prepareContent(content.find('.search-block'));
  // The text given to init is what the field starts with; say gets what is applied later.
  new InputFieldApplyClass({ el: content.find('.sample-field input'), onApply: say }).init(t('Корпус 1', 'Building 1'));
  const button = new ButtonPaneClass();
  button.init({ onClick: () => say(t('Создано', 'Created')) });
  button.prepareContent(content.find('.sample-button'));
  SimpleUploadButton(content.find('.sample-upload'), {
    types: ['image'],
    // An upload reports the name of the file, and a failure goes to say as it is.
    onDone: ({ name }) => say(name),
    onFail: say,
  });
}
