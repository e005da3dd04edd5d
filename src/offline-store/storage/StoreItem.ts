/** An item of the older collections: a record of the server, with its direct parent written out. */
export interface StoreItem {
  id: string;
  type?: string;
  parentId?: string | null;
  parentType?: string | null;
  /** The path of its parents, "/p1:PROJECT/f1:FOLDER". */
  ancestry?: string;
  archivedDate?: number | null;
  [field: string]: unknown;
}
