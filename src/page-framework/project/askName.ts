import { PageInstanceStorage } from '../pages/PageInstanceStorage';

export interface NameRequest {
  /** Translation keys. */
  title: string;
  placeholder: string;
  /** Raw, never escaped: what the field holds is saved. */
  itemName?: string;
  withAutofocus?: boolean;
  callbackFunction: (name: string) => unknown;
}

/** Asks for a name over the open page. */
export function askName(request: NameRequest): void {
  const popup = PageInstanceStorage.requirePage('new-item-name-popup');
  popup.showPopup();
  popup.prepare({ withAutofocus: true, ...request });
}
