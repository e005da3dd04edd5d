export interface MenuEntry {
  /** A page's id, or "view" and the id of a view. */
  id: string;
  /** Usually a value of `VyxIcon`, but the server may send any name. */
  icon?: string;
  title: string;
  onClick: () => void;
  hasAccess?: () => boolean;
}
