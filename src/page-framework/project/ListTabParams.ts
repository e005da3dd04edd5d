import type { Elements } from '../dom/dom';
import type { SelectableRow } from '../lists/SelectableListClass';
import type { PanelQuestions } from './followRestoreMode';
import type { ListedTypes } from './listedTypes';
import type { TreeItem } from './TreeItem';

/** The fields of a row that the base classes read. */
export interface TabRow extends TreeItem, SelectableRow {
  id: string;
  /** One of `CONST_RMTYPES`. */
  isRemoved?: number;
  canLongTap?: boolean;
}

export interface ListTabParams<Item = TreeItem, Row = TabRow> extends PanelQuestions {
  /** Lets `overflowEnable` cover the screen while a request runs. */
  overflow?: boolean;
  search?: boolean;
  getCurrentParentId?: () => string | null | undefined;
  /** An item matches if any of these fields contains the search text. */
  getSearchParams?: () => { fields?: readonly string[] };
  contextMenu?: boolean;
  /** If false, the tab does not show or hide the "empty list" text. */
  isListEnabled?: boolean;
  /** False for a list without check boxes and selection panel. */
  controlPanel?: boolean;
  /** How many rows are drawn before "show more". */
  listMax?: number;
  onAllShown?: () => unknown;
  /** The `this` of the item strategy's functions; the tab by default. */
  listContext?: object;
  types?: ListedTypes;
  /** The subclass fills the list itself: a load reads only the parent, and `onLoaded` gets no items. */
  loadsItself?: boolean;
  /** A sort key of `ProjectSeparate`. */
  sort?: string;
  onLoaded?: (parent: TreeItem | undefined, items: Item[]) => unknown;
  onItemSelect?: (id: string, rowElement: Elements, element: Elements, row: Row) => unknown;
  /** Called on a long tap. */
  onItemChoose?: (id: string, row: Row, element: Elements) => unknown;
  onRequestRestore?: (rows: Row[]) => unknown;
  onRequestErase?: (rows: Row[]) => unknown;
  /** `title` replaces the default title of the popup that asks for a new item's name. */
  addItem?: { title?: string; el?: string; method?: string; getParentId?: () => string | null | undefined };
  /** Enables the delete mode. */
  removeItem?: boolean;
  onScopeItemsUpdated?: () => unknown;
  uploadDirective?: unknown;
}
