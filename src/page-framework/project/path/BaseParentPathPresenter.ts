import { action, makeObservable, observableRef } from 'mobx';

export interface PathItem {
  id: string;
  /** Text, not markup. */
  title: string;
}

/** The breadcrumb of a newer screen. */
export class BaseParentPathPresenter {
  private items: readonly PathItem[] = [];

  constructor() {
    makeObservable<this, 'items'>(this, { items: observableRef, setParentPathItems: action });
  }

  get parentPathItems(): PathItem[] {
    return this.items.map((item) => ({ ...item }));
  }

  setParentPathItems(items: readonly PathItem[]): void {
    this.items = items;
  }
}
