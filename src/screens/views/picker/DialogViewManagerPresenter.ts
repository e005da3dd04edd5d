import { action, computed, makeObservable, observableRef, override } from 'mobx';
import type { ViewItem } from '../display/ViewItem';
import { type Showing, ViewWithSearchManagerPresenter } from './ViewWithSearchManagerPresenter';

/** Keeps what has been picked in a dialog until the user is ready. */
export class DialogViewManagerPresenter extends ViewWithSearchManagerPresenter {
  picked: readonly ViewItem[] = [];

  constructor() {
    super((items) => this.pick(items));
    makeObservable<this, 'pick'>(this, { picked: observableRef, canApply: computed, pick: action, unmount: override });
  }

  get canApply(): boolean {
    return this.picked.length > 0;
  }

  override async init(showing: Showing): Promise<void> {
    const shown = super.init(showing);
    this.pick(showing.values);
    await shown;
  }

  override unmount(): void {
    super.unmount();
    this.picked = [];
  }

  private pick(items: readonly ViewItem[]): void {
    this.picked = items;
  }
}
