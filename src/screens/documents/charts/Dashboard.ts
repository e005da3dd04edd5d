/** A page of charts, as the main server lists it. */
export interface Dashboard {
  id: string | number;
  title: string;
  url: string;
  /** Both are missing for a dashboard outside of folders. */
  folderId?: string | number;
  folderTitle?: string;
}
