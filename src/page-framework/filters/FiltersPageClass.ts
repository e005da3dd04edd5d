import { Broadcast } from '~/kernel/base/Broadcast';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import type { Elements } from '../dom/dom';
import { BasePopupPageClass } from '../pages/BasePopupPageClass';
import { Route } from '../router/Route';
import { FilterPopupClass } from './FilterPopupClass';
import type { FilterStateTreeClass } from './FilterStateTreeClass';

export interface FiltersRequest {
  data: FilterStateTreeClass;
  /** Gets the changed filters, or nothing when the user has left them as they were. */
  cb: (result?: FilterStateTreeClass) => void;
}

/** The popup that all filter panels share. */
export class FiltersPageClass extends BasePopupPageClass {
  private readonly popup = new FilterPopupClass();
  private request?: FiltersRequest;

  constructor() {
    super({ id: 'filters', viewId: 'panes/filters-popup', key: 'filters', overflow: true });
    this.popup.init({ onClose: (result) => this.close(result) });
    Broadcast.on(CalverinEvents.onLogout, () => this.popup.forgetUser());
  }

  show(request: FiltersRequest): void {
    this.request = request;
    this.showPopup();
    this.popup.setAvailableFilters(request.data);
    this.popup.showMenu();
  }

  override prepareDomContent(content: Elements): void {
    this.popup.prepareContent(content);
  }

  /** Opened by its address alone, the popup would have no filters to show. */
  override hasAccess(): boolean {
    return this.isShowPopupCalled();
  }

  override onOveflowClick(): false {
    this.close();
    return false;
  }

  private close(result?: FilterStateTreeClass): void {
    const { request } = this;
    // `Route.back` is asynchronous, and a second call would also leave the page under the popup.
    if (!request) return;
    this.request = undefined;
    Route.back();
    request.cb(result);
  }
}
