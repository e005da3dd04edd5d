export interface TaskPathItem {
  /** Null for a name that opens nothing. */
  id: string | null;
  name: string;
  separator: string;
  clickable: boolean;
  /** Only links take the focus. */
  tabIndex: 0 | null;
  role: 'link' | null;
}
