import type { Elements } from '../dom/dom';
import type { SelectableRow } from '../lists/SelectableListClass';
import type { PanelQuestions } from './followRestoreMode';
import type { ListedTypes } from './listedTypes';
import type { TreeItem } from './TreeItem';

/** What the tab itself knows of a row. */
export interface TabRow extends TreeItem, SelectableRow {
  id: string;
  /** One of `CONST_RMTYPES`. */
  isRemoved?: number;
  canLongTap?: boolean;
}

export interface ListTabParams<Item = TreeItem, Row = TabRow> extends PanelQuestions {
  /** Covers the screen while a folder is made or renamed. */
  overflow?: boolean;
  search?: boolean;
  getCurrentParentId?: () => string | null | undefined;
  /** The fields of which some has to contain the search text. */
  getSearchParams?: () => { fields?: readonly string[] };
  contextMenu?: boolean;
  /** False leaves the title of an empty list to the owner. */
  isListEnabled?: boolean;
  /** False for a list without ticks and panel. */
  controlPanel?: boolean;
  /** Rows before "show more". */
  listMax?: number;
  onAllShown?: () => unknown;
  /** On whose behalf the item strategy runs. */
  listContext?: object;
  types?: ListedTypes;
  /** The subclass fills the list itself: a load reads only the parent, and `onLoaded` gets no items. */
  loadsItself?: boolean;
  /** An order of `ProjectSeparate`. */
  sort?: string;
  onLoaded?: (parent: TreeItem | undefined, items: Item[]) => unknown;
  onItemSelect?: (id: string, rowElement: Elements, element: Elements, row: Row) => unknown;
  /** A long tap. */
  onItemChoose?: (id: string, row: Row, element: Elements) => unknown;
  onRequestRestore?: (rows: Row[]) => unknown;
  onRequestErase?: (rows: Row[]) => unknown;
  /** The title takes the place of the name popup's usual one for something new. */
  addItem?: { title?: string; el?: string; method?: string; getParentId?: () => string | null | undefined };
  /** Has a mode in which rows are deleted. */
  removeItem?: boolean;
  onScopeItemsUpdated?: () => unknown;
  uploadDirective?: unknown;
}
