/** A record as the servers keep and send it. `ancestry` is missing where a type lies outside the project tree. */
export interface Item {
  id: string;
  type: string;
  ancestry?: string;
  owner?: string;
  createdDate?: number;
  archivedDate?: number | null;
  [field: string]: unknown;
}
