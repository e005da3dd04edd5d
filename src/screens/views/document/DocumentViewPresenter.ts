import { makeObservable, observableRef, runInAction } from 'mobx';
import { ViewDisplayItemsPresenter } from '../display/ViewDisplayItemsPresenter';
import type { ViewItem } from '../display/ViewItem';

/** Shows the document that the user has chosen beside the view. The view's own items are not read. */
export class DocumentViewPresenter extends ViewDisplayItemsPresenter {
  document: ViewItem | null = null;

  constructor() {
    super();
    makeObservable(this, { document: observableRef });
  }

  override clearView(): void {
    runInAction(() => (this.document = null));
    super.clearView();
  }

  /** Once the choice is taken back, the last document stays. */
  protected override async loadItems(): Promise<void> {
    const filter = this.filters.find(({ inSidebar }) => inSidebar);
    if (!filter) return;
    const [chosen] = Object.values(filter.params) as (readonly ViewItem[] | undefined)[];
    runInAction(() => (this.document = chosen?.[0] ?? null));
  }

  protected override refreshItems = async (): Promise<void> => {};

  protected async render(container: HTMLElement) {
    const { drawDocumentView } = await import('./drawDocumentView');
    return drawDocumentView(container, this);
  }
}
