/*
 * Joins a selectable list to its panel: the panel's requests become selections in the list or
 * calls to the owner, and changes in the list come back to the panel as a new selection status.
 * Both parts are made in the constructor, wired by init and bound to the page by prepareContent,
 * in that order. Whether the panel and the checkboxes are shown depends on two things kept apart:
 * the last request for each, and the flag that enables the panel. Much of the rest passes calls
 * straight on to one of the two parts.
 */
import { ListenersCollectionClass } from '~/kernel/base/ListenersCollectionClass';
import { makeLogger } from '~/kernel/base/makeLogger';
import type { Elements } from '../../dom/dom';
import type { ItemStrategy, ListItem } from '../ItemStrategy';
import type { RowListener } from '../ItemsListClass';
import { ListPanelClass } from './ListPanelClass';
import { SelectableListClass, type SelectableRow } from '../SelectableListClass';

/**
 * Lets an owner put subclasses in place of the two parts. They are constructed without arguments;
 * their options reach them later, through init.
 */
export interface ListWithPanelClasses<Data extends ListItem, View extends SelectableRow> {
  list?: new () => SelectableListClass<Data, View>;
  listPanel?: new () => ListPanelClass;
}

export interface ListWithPanelOptions<Data, View> {
  isEnabled?: boolean;
  isPanelEnabled?: boolean;
  max?: number;
  itemStrategy?: ItemStrategy<Data, View>;
  listContext?: object;
  onUpdate?: () => unknown;
  onItemClick?: RowListener<View>;
  onItemLongTap?: RowListener<View>;
  onRequestRestore?: (selected: View[]) => unknown;
  onRequestErase?: (selected: View[]) => unknown;
}

const PAGE_SIZE = 50;

const logger = makeLogger('items-list');

/** A list and the panel above it. While the panel is disabled, requests to show it or the checkboxes are deferred. */
export class ListWithPanelClass<Data extends ListItem = SelectableRow, View extends SelectableRow = SelectableRow> {
  private readonly list: SelectableListClass<Data, View>;
  private readonly panel: ListPanelClass;
  private readonly listeners = new ListenersCollectionClass({
    requestRestore: true,
    requestErase: true,
    showMore: true,
    selectionChanged: true,
  });
  /**
   * Only kept for isEnabled to report; changing it neither shows nor hides the list.
   */
  private hasList = false;
  private hasPanel = false;
  /** The last request to show or hide; undefined before the first. */
  private areCheckboxesWanted?: boolean;
  private isPanelWanted?: boolean;

  constructor({
    list: List = SelectableListClass,
    listPanel: Panel = ListPanelClass,
  }: ListWithPanelClasses<Data, View> = {}) {
    this.list = new List();
    this.panel = new Panel();
  }

  init(options: ListWithPanelOptions<Data, View> = {}): void {
    // The default replaces only undefined, so a max of 0 is passed on as 0.
    const { max = PAGE_SIZE, itemStrategy, listContext, onUpdate, onItemClick, onItemLongTap } = options;
    this.hasList = Boolean(options.isEnabled);
    this.list.init({
      ...{ max, itemStrategy, onUpdate, onItemClick, onItemLongTap },
      context: listContext,
      onSetSelection: () => this.updateSelectionStatus(),
      onSelectionChanged: () => this.listeners.callAll('selectionChanged'),
      // New rows can turn a full selection into a partial one, so the panel is updated before the
      // listeners hear of them. The extra brackets make the array a single argument instead of the
      // list of arguments.
      onShowMore: (rows) => {
        this.updateSelectionStatus();
        this.listeners.callAll('showMore', [rows]);
      },
    });
    this.panel.init({
      // A row without canSelect counts as selectable; only an explicit false keeps it out.
      onRequestSelectAll: () => this.select(({ canSelect }) => canSelect !== false),
      onRequestSelectNone: () => this.select(false),
      onRequestRestore: () => this.request('requestRestore', 'restore items'),
      onRequestErase: () => this.request('requestErase', 'erase items'),
    });
    if (options.isPanelEnabled) this.enableListPanel();
    else {
      // Both must be false before the next call: disableListPanel does nothing for undefined, and
      // the panel and the checkboxes would stay as they were.
      this.areCheckboxesWanted = this.isPanelWanted = false;
      this.disableListPanel();
    }
    this.onRequestRestore(options.onRequestRestore);
    this.onRequestErase(options.onRequestErase);
  }

  prepareContent(content: Elements): void {
    this.list.prepareContent(content);
    this.panel.prepareContent(content.find('.list-panel'));
  }

  onRequestRestore(listener?: (selected: View[]) => unknown): void {
    this.listeners.add('requestRestore', listener);
  }

  onRequestErase(listener?: (selected: View[]) => unknown): void {
    this.listeners.add('requestErase', listener);
  }

  onShowMore(listener?: (newRows: View[]) => unknown): void {
    this.listeners.add('showMore', listener);
  }

  onSelectionChanged(listener?: () => unknown): void {
    this.listeners.add('selectionChanged', listener);
  }

  /** Whether the owner looks after the title of an empty list. */
  isEnabled(): boolean {
    return this.hasList;
  }

  enable(): void {
    this.hasList = true;
  }

  disable(): void {
    this.hasList = false;
  }

  enableListPanel(): void {
    this.hasPanel = true;
    // Only requests to show are caught up on here. They are kept after use, so enabling again
    // repeats them.
    if (this.areCheckboxesWanted) this.list.showCheckboxes();
    if (this.isPanelWanted) this.panel.show();
  }

  disableListPanel(): void {
    this.hasPanel = false;
    // Compared with false, because undefined means that nobody has asked yet. In that case, as
    // after a request to show, the visibility is left alone.
    if (this.areCheckboxesWanted === false) this.dropCheckboxes();
    if (this.isPanelWanted === false) this.panel.hide();
  }

  showCheckboxes(): void {
    this.areCheckboxesWanted = true;
    if (this.hasPanel) this.list.showCheckboxes();
  }

  hideCheckboxes(): void {
    this.areCheckboxesWanted = false;
    if (this.hasPanel) this.dropCheckboxes();
  }

  showControlPanel(): void {
    this.isPanelWanted = true;
    if (this.hasPanel) this.panel.show();
  }

  hideControlPanel(): void {
    this.isPanelWanted = false;
    if (this.hasPanel) this.panel.hide();
  }

  updateSelectionStatus(): void {
    // The selection is loaded before the status is read, so that the panel is told what holds for
    // the rows now in the list.
    this.list.loadSelection();
    this.panel.setSelectionStatus(this.list.getSelectionStatus());
  }

  getList(): SelectableListClass<Data, View> {
    return this.list;
  }

  getListPanel(): ListPanelClass {
    return this.panel;
  }

  onItemClick = (listener: RowListener<View>): void => this.list.onItemClick(listener);
  onItemLongTap = (listener: RowListener<View>): void => this.list.onItemLongTap(listener);
  setItems = (items: Data[]): void => this.list.setItems(items);
  clear = (): void => this.list.clear();
  count = (): number => this.list.count();
  /**
   * Returns the data, whereas getSelectedItems and getScopeItemByPos return the rows made from it.
   */
  getItems = (): Data[] => this.list.getData();
  getSelectedItems = (): View[] => this.list.getSelectedItems();
  getScopeItemByPos = (position: number): View | undefined => this.list.getScopeItemByPos(position);
  walkInScopeItems = (visit: (row: View) => void): void => this.list.walkInScopeItems(visit);
  cleanSaved = (): void => this.list.cleanSaved();
  haveSelectableItems = (): boolean => !this.list.isEmptySelectableList();

  enableSelectAllOption = (): void => this.panel.enableSelectAllOption();
  disableSelectAllOption = (): void => this.panel.disableSelectAllOption();
  enableRestoreOption = (): void => this.panel.enableRestoreOption();
  disableRestoreOption = (): void => this.panel.disableRestoreOption();
  showRestoreOption = (): void => this.panel.showRestoreOption();
  hideRestoreOption = (): void => this.panel.hideRestoreOption();
  enableEraseOption = (): void => this.panel.enableEraseOption();
  disableEraseOption = (): void => this.panel.disableEraseOption();
  showEraseOption = (): void => this.panel.showEraseOption();
  hideEraseOption = (): void => this.panel.hideEraseOption();

  /**
   * Hiding the boxes also clears the selection, or a later restore or erase request would include
   * rows whose tick nobody can see.
   */
  private dropCheckboxes(): void {
    this.list.hideCheckboxes();
    this.select(false);
  }

  /** Also updates the "select all" checkbox, which must be cleared if there was nothing to select. */
  private select(rule: boolean | ((row: View) => boolean)): void {
    this.list.selectByRule(rule);
    this.updateSelectionStatus();
  }

  /**
   * The selection is read at the moment of the request, so the listeners get the rows that are
   * ticked then.
   */
  private request(type: 'requestRestore' | 'requestErase', name: string): void {
    logger.log(name);
    this.listeners.callAll(type, [this.list.getSelectedItems()]);
  }
}
