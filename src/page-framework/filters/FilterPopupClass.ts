import { latestOnly } from '~/kernel/values/latestOnly';
import type { Elements } from '../dom/dom';
import { kvclick } from '../dom/kvclick';
import { IconButtonPaneClass } from '../widgets/IconButtonPaneClass';
import { ModalHeaderPaneClass } from '../widgets/ModalHeaderPaneClass';
import type { FilterNode } from './FilterDefinition';
import { FilterStateTreeClass } from './FilterStateTreeClass';
import { FilterTreeConst } from './FilterTreeConst';
import { type FilterRow, FilterRowsPane, MessagePane, PanesController, ValueGetterHolder } from './popupParts';
import { wordValue } from './wordValue';

const { STATE, TYPE } = FilterTreeConst;

const isGroup = ({ type }: FilterNode) => type === TYPE.GROUP;
const hasPane = ({ valueProcessor }: FilterNode) => Boolean(valueProcessor?.isRequireOpenPane);
const hasValue = ({ value }: FilterNode) => (Array.isArray(value) ? value.length > 0 : Boolean(value));

const makeParts = () => ({
  header: new ModalHeaderPaneClass(),
  message: new MessagePane(),
  filtersList: new FilterRowsPane(),
  valueGetterHolder: new ValueGetterHolder(),
  panesController: new PanesController(),
  store: new FilterStateTreeClass(),
  applyButton: new IconButtonPaneClass(),
});

/** The popup for choosing filters and their values. It edits a copy, which only "apply" passes to `onClose`. */
export class FilterPopupClass {
  /** The open group, or the filter whose pane is open; empty at the top. */
  private parent = '';
  private content?: Elements;
  private readonly refreshes = latestOnly();

  constructor(private readonly parts = makeParts()) {}

  init({ onClose }: { onClose?: (result?: FilterStateTreeClass) => void } = {}): void {
    const { header, filtersList, applyButton, panesController, store } = this.parts;
    header.init({
      scopeDefaults: { title: 'filter.popupTitle' },
      onBackClick: () => this.leaveLevel(),
      onCloseClick: () => onClose?.(),
    });
    filtersList.init({ onOpen: (key) => this.open(key), onCheck: (key) => this.check(key) });
    applyButton.init({ onClick: () => (this.parent ? this.leaveLevel() : onClose?.(store)) });
    panesController.init({ onChange: () => void this.refresh() });
  }

  prepareContent(content: Elements): void {
    const { header, message, filtersList, panesController, applyButton, valueGetterHolder } = this.parts;
    // Detach the filter's pane first: removing the old content would also remove the pane's handlers.
    valueGetterHolder.setElement();
    this.content = content;
    header.prepareContent(content.find('.header'));
    message.prepareContent(content.find('.msg'));
    filtersList.prepareContent(content.find('.filter-select'));
    panesController.prepareContent(content.find('.filter-select'));
    applyButton.prepareContent(content.find('.apply-me'));
    valueGetterHolder.prepareContent(content.find('.value-getter'));
    this.showMenu();
  }

  setAvailableFilters(tree?: FilterStateTreeClass): void {
    if (!tree) return;
    const { store, filtersList } = this.parts;
    filtersList.setItems([]);
    store.copyState(tree);
    store.walkInItems((node) => {
      if (!isGroup(node) && !hasPane(node)) node.value = node.valueProcessor?.getValue(node.processorParams);
    });
  }

  showMenu(): void {
    this.showLevel('');
  }

  /** The rows and the open pane may name people. */
  forgetUser(): void {
    this.refreshes.drop();
    this.parts.valueGetterHolder.setElement();
    this.parts.filtersList.setItems([]);
  }

  private open(key: string): void {
    const node = this.parts.store.getItem(key);
    if (!node) return;
    if (isGroup(node)) this.showLevel(key);
    else if (hasPane(node)) this.openValuePane(node);
    else this.toggle(node);
  }

  private check(key: string): void {
    const node = this.parts.store.getItem(key);
    if (!node) return;
    const isToBeOpened = isGroup(node) ? node.state !== STATE.ENABLED : hasPane(node) && !hasValue(node);
    if (isToBeOpened) this.open(key);
    else this.toggle(node);
  }

  private toggle(node: FilterNode): void {
    const { store } = this.parts;
    if (isGroup(node)) store.disableAllChildren(node.key);
    else store.setState(node.key, node.state === STATE.ENABLED ? STATE.DISABLED : STATE.ENABLED);
    kvclick.allowNext();
    void this.refresh();
  }

  private openValuePane({ key, value, valueProcessor, processorParams }: FilterNode): void {
    this.parts.valueGetterHolder.setElement(valueProcessor?.getElement?.(processorParams));
    valueProcessor?.setValue?.(value, processorParams);
    this.parent = key;
    this.parts.panesController.openPane('valueGetter');
    valueProcessor?.onShow?.();
  }

  private leaveLevel(): void {
    const { store } = this.parts;
    const { key = '', valueProcessor, processorParams } = store.getItem(this.parent) ?? {};
    if (valueProcessor) {
      store.setValue(key, valueProcessor.getValue(processorParams));
      store.setState(key, valueProcessor.isSelected?.() ? STATE.ENABLED : STATE.DISABLED);
    }
    this.showLevel(store.getParent(key)?.key ?? '');
  }

  private showLevel(key: string): void {
    this.parent = key;
    this.parts.panesController.openPane('');
  }

  private async refresh(): Promise<void> {
    const { header, message, applyButton, filtersList, store } = this.parts;
    const isNewest = this.refreshes.next();
    header.setBackEnabled(Boolean(this.parent));
    message.setText(store.getItem(this.parent)?.prompt ?? '');
    applyButton.setText(this.parent ? 'filter.select' : 'filter.apply');
    const rows = await Promise.all(store.getChildren(this.parent).map(toRow));
    if (!isNewest()) return;
    filtersList.setItems(rows);
    this.keepFocus();
  }

  /** When the focused element has disappeared with its level, moves the focus to the top of the new level. */
  private keepFocus(): void {
    const focused = document.activeElement;
    const isInSight = focused?.checkVisibility({ visibilityProperty: true });
    if (isInSight && this.content?.[0]?.contains(focused)) return;
    this.content?.find('.filter-select')[0]?.focus({ preventScroll: true });
  }
}

async function toRow(node: FilterNode): Promise<FilterRow> {
  const { id, key, type, state, title = '', icon = '', uiTestId = '' } = node;
  const { text, isDeleted } = await wordValue(node, 'toPopupViewValue');
  const valueState = isDeleted ? 'deleted' : '';
  const canGoInside = isGroup(node) || hasPane(node);
  return { id, key, type, state, title, icon, uiTestId, viewValue: text, valueState, canGoInside };
}
