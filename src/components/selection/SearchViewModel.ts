import { actionBound, computed, makeObservable, observable } from 'mobx';

export interface SearchParams {
  /** The initial text. */
  searchValue?: string;
}

export class SearchViewModel {
  private text: string;
  private onClear: (() => void) | undefined;

  constructor({ searchValue = '' }: SearchParams = {}) {
    this.text = searchValue;
    makeObservable<this, 'text'>(this, {
      text: observable,
      searchValue: computed,
      onChangeSearchValue: actionBound,
      onClearSearch: actionBound,
    });
  }

  get searchValue(): string {
    return this.text;
  }

  onChangeSearchValue(text: string): void {
    this.text = text;
  }

  onClearSearch(): void {
    this.text = '';
    this.onClear?.();
  }

  setOnClearSearchCb(callback: () => void): void {
    this.onClear = callback;
  }
}
