/** What a folder of an outside document system holds: a folder that can be opened, or a document. */
export interface OutsideEntry {
  id: string;
  name: string;
  /** Of a folder. */
  open?: OutsideFolder;
  /** Of a document, as the system gives it. */
  extension?: string | null;
  /** Of a document: asks the server to make a plan of it below this project or folder. */
  addTo?: (parentId: string) => Promise<unknown>;
}

/** A folder as a step of the user's way: whoever goes back to it reads it again. */
export interface OutsideFolder {
  /** Shown in the row that leads back up. Without it there is no such row. */
  wayBack?: string;
  read(): Promise<OutsideEntry[]>;
  /** The results of a search below this folder. */
  search?: (text: string) => OutsideFolder;
  /** Such a step does not outlive its search. */
  isSearch?: boolean;
}
