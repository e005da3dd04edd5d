/** What a folder of an outside document system holds: a folder that can be opened, or a document. */
export interface OutsideEntry {
  id: string;
  name: string;
  /** The folder that opens. A document has none. */
  open?: OutsideFolder;
  /** The extension of a document, as the system gives it. */
  extension?: string | null;
  /** Asks the server to make a plan of the document below this project or folder. */
  addTo?: (parentId: string) => Promise<unknown>;
}

/** A folder as a step of the user's way: whoever goes back to it reads it again. */
export interface OutsideFolder {
  /** Shown in the row that leads back up. Without it there is no such row. */
  wayBack?: string;
  read(): Promise<OutsideEntry[]>;
  /** The results of a search below this folder. */
  search?: (text: string) => OutsideFolder;
  /** The entries are the results of a search. A new search, or the end of this one, drops the step. */
  isSearch?: boolean;
}
