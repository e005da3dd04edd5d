import equal from 'fast-deep-equal';
import { action, computed, makeObservable, observable, observableRef } from 'mobx';
import { ObjectSearch } from '~/kernel/text/ObjectSearch';
import { VIEW_FILTER_TYPE } from '~/entities/view/VIEW_FILTER_TYPE';
import type { CheckedFilter } from '../picker/CheckedFilter';
import { CheckedFilters } from './CheckedFilters';

/** One opening of the filter dialog. It works on a copy, which the page receives when the user applies it. */
export class FilterDialogPresenter {
  filters: readonly CheckedFilter[];
  searchValue = '';
  /** The filter of the dialog is shown instead of the list. */
  showFilter = false;
  private currentIndex?: number;
  private isValidData = true;

  /** Without `selected`, the dialog begins with the list. */
  constructor(
    private readonly applied: readonly CheckedFilter[],
    selected?: CheckedFilter,
  ) {
    this.filters = applied;
    makeObservable<this, 'currentIndex' | 'isValidData'>(this, {
      filters: observableRef,
      searchValue: observable,
      showFilter: observable,
      currentIndex: observable,
      isValidData: observable,
      filtersBySearch: computed,
      currentFilter: computed,
      canApply: computed,
      onClickItem: action,
      onClickBack: action,
      onChangeSearchValue: action,
      setFilter: action,
      setIsValidData: action,
    });
    if (selected) this.setCurrentFilter(selected);
  }

  get filtersBySearch(): readonly CheckedFilter[] {
    return this.filters.filter(({ value }) =>
      ObjectSearch.searchInObjectFieldsData(value, ['title'], this.searchValue),
    );
  }

  /** The filter that is shown, or highlighted in the list. */
  get currentFilter(): CheckedFilter | undefined {
    return this.filters.find(({ index }) => index === this.currentIndex);
  }

  get canApply(): boolean {
    return this.isValidData && !equal(this.filters, this.applied);
  }

  /** A switch is turned in the list; any other filter is shown. */
  onClickItem = (filter: CheckedFilter): void => {
    if (filter.value.type !== VIEW_FILTER_TYPE.SWITCH) return this.setCurrentFilter(filter);
    const checked = !filter.checked;
    this.setFilter({ ...filter, checked });
    this.currentIndex = checked ? filter.index : undefined;
  };

  onClickBack = (): void => {
    this.showFilter = false;
    this.currentIndex = undefined;
  };

  onChangeSearchValue = (text: string): void => {
    this.searchValue = text;
    this.currentIndex = undefined;
  };

  setFilter = (filter: CheckedFilter): void => {
    this.filters = CheckedFilters.replace(this.filters, filter);
  };

  setIsValidData = (isValid: boolean): void => {
    this.isValidData = isValid;
  };

  private setCurrentFilter({ index, value }: CheckedFilter): void {
    this.currentIndex = index;
    this.showFilter = value.type !== VIEW_FILTER_TYPE.SWITCH;
  }
}
