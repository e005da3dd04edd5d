import { PageInstanceStorage } from '../pages/PageInstanceStorage';
import type { PopupPageBaseClass } from '../pages/PopupPageBaseClass';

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
  const popup = PageInstanceStorage.getPageById('new-item-name-popup') as PopupPageBaseClass & {
    prepare(request: NameRequest): void;
  };
  popup.showPopup();
  popup.prepare({ withAutofocus: true, ...request });
}
