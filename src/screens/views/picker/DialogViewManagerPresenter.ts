import { action, computed, makeObservable, observableRef, override } from 'mobx';
import { mergeById } from '~/kernel/values/objects/mergeById';
import type { ViewItem } from '../display/ViewItem';
import { type Showing, ViewWithSearchManagerPresenter } from './ViewWithSearchManagerPresenter';

/** Keeps what has been picked in a dialog until the user is ready. */
export class DialogViewManagerPresenter extends ViewWithSearchManagerPresenter {
  picked: readonly ViewItem[] = [];
  /** With what the dialog has opened. */
  private opened: Pick<Showing, 'values' | 'multiple'> = { values: [] };

  constructor() {
    super((items) => this.pick(items));
    makeObservable<this, 'pick'>(this, { picked: observableRef, canApply: computed, pick: action, unmount: override });
  }

  get canApply(): boolean {
    return this.picked.length > 0;
  }

  override async init(showing: Showing): Promise<void> {
    const shown = super.init(showing);
    this.opened = showing;
    this.pick(showing.values);
    await shown;
  }

  /** What others have added or removed meanwhile is no choice of this user. */
  getResult(values: readonly ViewItem[]): readonly ViewItem[] {
    const { picked, opened } = this;
    return opened.multiple ? (mergeById(opened.values, values, picked) as ViewItem[]) : picked;
  }

  override unmount(): void {
    super.unmount();
    this.picked = [];
  }

  private pick(items: readonly ViewItem[]): void {
    this.picked = items;
  }
}
