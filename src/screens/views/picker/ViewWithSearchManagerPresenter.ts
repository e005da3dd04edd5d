import { action, computed, makeObservable, observableRef } from 'mobx';
import { VIEW_FILTER_TYPE } from '~/entities/view/VIEW_FILTER_TYPE';
import type { ViewFilterDefinition } from '~/entities/view/ViewFilterDefinition';
import { FilterValue } from './FilterValue';

/** An item of a view, or what is stored of one. */
export interface PickedItem {
  id: string;
  [field: string]: unknown;
}

export interface Showing {
  viewId: string;
  /** Selected from the start. */
  values: readonly PickedItem[];
  container: HTMLElement;
  scrollableTarget?: HTMLElement | null;
  /** Values by filter path, which always narrow the view. */
  variables?: Readonly<Record<string, unknown>>;
}

interface Params {
  multiple?: boolean;
  onChange: (items: PickedItem[]) => void;
}

/** Shows the items of a view to choose from, with a search if the view has a text filter. */
export class ViewWithSearchManagerPresenter {
  private filter?: ViewFilterDefinition;

  constructor(protected readonly params: Params) {
    makeObservable<this, 'filter'>(this, {
      filter: observableRef,
      searchValue: computed,
      onChangeSearchValue: action,
    });
  }

  /** Null if the view cannot be searched. */
  get searchValue(): string | null {
    return this.filter ? String(FilterValue.of(this.filter) ?? '') : null;
  }

  async init(_showing: Showing): Promise<void> {}

  unmount(): void {}

  setDisabled(_isDisabled: boolean): void {}

  onChangeSearchValue(text: string): void {
    if (this.filter) this.filter = FilterValue.set(this.filter, text);
  }

  findSearchFilter = (filters: readonly ViewFilterDefinition[] = []): ViewFilterDefinition | undefined =>
    filters.find(({ type }) => type === VIEW_FILTER_TYPE.TEXT);
}
