import type { ReactElement } from 'react';

export interface DialogTab {
  id: string;
  label: string;
  uiTestId?: string;
  /** Receives `tabsMenuButton` and `defaultClassName`. */
  renderElement: ReactElement;
  onOpen?: () => void;
  onClose?: () => void;
}
