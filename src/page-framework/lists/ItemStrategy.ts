/** Ids compare loosely: 7 equals "7". */
export interface ListItem {
  id?: unknown;
}

export type FieldNames = readonly string[];

/** How a list makes the rows that show its data. Called on behalf of the list's `context`. */
export interface ItemStrategy<Data = ListItem, View = ListItem> {
  /** Nothing, for an item that gets no row. */
  createItem?(data: Data, fields: FieldNames): View | false | undefined;
  /** Paged lists ask with (row, data), `joinItems` with (data, row). */
  isItemsEqual?(first: View | Data, second: Data | View, fields: FieldNames): boolean;
  /** Copies the id, too: rows are reused. */
  updateItem?(view: View, data: Data, fields: FieldNames): void;
  updateDataItem?(data: Data, changes: Partial<Data>, fields: FieldNames): void;
  deleteItem?(view: View): void;
}
