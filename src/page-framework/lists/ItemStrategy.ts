/** Ids compare loosely: 7 equals "7". */
export interface ListItem {
  id?: unknown;
}

export type FieldNames = readonly string[];

/** How a list makes the rows that show its data. The methods are called with the list's `context` as `this`. */
export interface ItemStrategy<Data = ListItem, View = ListItem> {
  /** Returns false or undefined for an item that gets no row. */
  createItem?(data: Data, fields: FieldNames): View | false | undefined;
  /** Paged lists call it with (row, data), `joinItems` with (data, row). */
  isItemsEqual?(first: View | Data, second: Data | View, fields: FieldNames): boolean;
  /** Must copy the id, too: rows are reused for other items. */
  updateItem?(view: View, data: Data, fields: FieldNames): void;
  updateDataItem?(data: Data, changes: Partial<Data>, fields: FieldNames): void;
  deleteItem?(view: View): void;
}
