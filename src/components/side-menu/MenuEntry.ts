/** A line of the side menu. */
export interface MenuEntry {
  /** A page's id, or "view" and the id of a view. */
  id: string;
  /** A value of `VyxIcon`, unless the server says otherwise. */
  icon?: string;
  title: string;
  onClick: () => void;
  hasAccess?: () => boolean;
}
