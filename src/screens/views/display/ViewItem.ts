/** An item as the query of a view returns it, or what a form has stored of one. */
export interface ViewItem {
  readonly id: string;
  readonly [field: string]: unknown;
}

/** What the function of a view makes of an item. Each display reads further fields. */
export interface RenderItem {
  id: string;
}
