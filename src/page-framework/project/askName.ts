import { PageInstanceStorage } from '../pages/PageInstanceStorage';

export interface NameRequest {
  /** Translation keys. */
  title: string;
  placeholder: string;
  /** The initial text of the field. Not escaped, because the field's text is saved as it is. */
  itemName?: string;
  withAutofocus?: boolean;
  callbackFunction: (name: string) => unknown;
  /** The popup was closed without a name. */
  onCancel?: () => unknown;
}

/** Opens the name popup over the current page. */
export function askName(request: NameRequest): void {
  const popup = PageInstanceStorage.requirePage('new-item-name-popup');
  popup.showPopup();
  popup.prepare({ withAutofocus: true, ...request });
}
