import type { ReactElement } from 'react';

export interface DialogTab {
  id: string;
  label: string;
  uiTestId?: string;
  /** Receives `tabsMenuButton` and `defaultClassName`. */
  renderElement: ReactElement;
  /** Behind the other tabs it is hidden but not unmounted: for a form, which would lose what is typed. */
  staysMounted?: boolean;
  onOpen?: () => void;
  onClose?: () => void;
}
