import { action, makeObservable, observable } from 'mobx';
import { RouteCommander } from '~/page-framework/router/RouteCommander';

/** Which view the page shows. None while the page is hidden. */
export class ViewPresenter {
  viewId = '';

  constructor() {
    makeObservable(this, { viewId: observable, updateViewPage: action, clearViewPage: action });
  }

  updateViewPage(): void {
    this.viewId = RouteCommander.getKey('view-id') ?? '';
  }

  clearViewPage(): void {
    this.viewId = '';
  }
}
