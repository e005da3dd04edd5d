import { action, makeObservable, observable } from 'mobx';
import { FILTER_TYPE } from '~/entities/inspection-request/FILTER_TYPE';

export type ListMenu = 'commands' | 'status' | 'filters' | 'search' | 'dates' | 'more' | 'report';

const MENU_BY_FILTER: Readonly<Partial<Record<FILTER_TYPE, ListMenu>>> = {
  [FILTER_TYPE.TITLE]: 'search',
  [FILTER_TYPE.CREATE_DATE]: 'dates',
  [FILTER_TYPE.INSPECTION_DATE]: 'dates',
};

/** The menus and dialogs of the list of requests. At most one of them is open. */
export class ListMenus {
  opened: ListMenu | null = null;
  /** The filter that is being set. Without one, the filter dialog offers them all. */
  currentFilterCategoryType: FILTER_TYPE | null = null;
  /** What the user looks for among the commands or statuses. */
  searchValue = '';

  constructor() {
    makeObservable(this, {
      opened: observable,
      currentFilterCategoryType: observable,
      searchValue: observable,
      open: action,
      close: action,
      openCurrentFilterCategory: action,
      setCurrentFilterCategory: action,
      onChangeSearchValue: action,
    });
  }

  open = (menu: ListMenu): void => {
    this.opened = menu;
    this.currentFilterCategoryType = null;
    this.searchValue = '';
  };

  close = (): void => {
    this.opened = null;
  };

  /** Opens whatever the filter is set with. */
  openCurrentFilterCategory = (type: FILTER_TYPE): void => {
    this.open(MENU_BY_FILTER[type] ?? 'filters');
    this.currentFilterCategoryType = type;
  };

  setCurrentFilterCategory = (type: FILTER_TYPE | null): void => {
    this.currentFilterCategoryType = type;
  };

  onChangeSearchValue = (text: string): void => {
    this.searchValue = text;
  };
}
