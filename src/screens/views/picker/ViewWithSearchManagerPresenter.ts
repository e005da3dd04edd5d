import { action, computed, makeObservable, observable, observableRef, runInAction } from 'mobx';
import { debounce } from '~/kernel/values/debounce';
import { latestOnly } from '~/kernel/values/latestOnly';
import { logFailure } from '~/server/rest/logFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import { VIEW_FILTER_TYPE } from '~/entities/view/VIEW_FILTER_TYPE';
import type { ViewFilterDefinition } from '~/entities/view/ViewFilterDefinition';
import { ObjectType } from '~/vocabulary/ObjectType';
import { findViewDisplay } from '../display/findViewDisplay';
import type { ViewDisplayItemsPresenter } from '../display/ViewDisplayItemsPresenter';
import type { ViewItem } from '../display/ViewItem';
import { ViewMode } from '../display/ViewMode';
import { type ViewFilterEntry, ViewUtils } from '../display/ViewUtils';
import { FilterValue } from './FilterValue';

export interface Showing {
  viewId: string;
  /** The items that are selected at first, or what a form has stored of them. */
  values: readonly ViewItem[];
  multiple?: boolean;
  container: HTMLElement;
  scrollableTarget?: HTMLElement | null;
  /** Values by filter path, which always narrow the view. */
  variables?: Readonly<Record<string, unknown>>;
}

const PAUSE_MS = 300;

/** Shows the items of a view to select from, with a search if the view has a text filter. */
export class ViewWithSearchManagerPresenter {
  /** The view could not be read. A failed page of its items is shown by the display. */
  hasFailed = false;
  private filter?: ViewFilterDefinition;
  private display?: ViewDisplayItemsPresenter;
  private showing?: Showing;
  private isDisabled = false;
  private readonly showings = latestOnly();
  private readonly updateView = debounce((entries: ViewFilterEntry[]) => this.display?.updateView(entries), PAUSE_MS);

  constructor(private readonly onChange: (items: readonly ViewItem[]) => void) {
    makeObservable<this, 'filter'>(this, {
      hasFailed: observable,
      filter: observableRef,
      searchValue: computed,
      onChangeSearchValue: action,
      unmount: action,
    });
  }

  /** Null if the view cannot be searched. */
  get searchValue(): string | null {
    return this.filter ? ((FilterValue.of(this.filter) as string | null | undefined) ?? '') : null;
  }

  async init(showing: Showing): Promise<void> {
    this.unmount();
    this.showing = showing;
    const isCurrent = this.showings.next();
    const { viewId, container, values: selectedItems, multiple, scrollableTarget, variables } = showing;
    try {
      await awaitStartContexts();
      const view = await DomainContextProvider.queryByType(ObjectType.VIEW).getById(viewId);
      if (!view || !isCurrent()) return;
      this.display = findViewDisplay(view);
      runInAction(() => (this.filter = this.findSearchFilter(view.filters)));
      const options = { view, selectedItems, multiple, scrollableTarget, mode: ViewMode.SELECTABLE };
      await this.display?.showView(
        container,
        { ...options, disabled: this.isDisabled, onSelect: this.onChange },
        ViewUtils.toViewFilters(variables),
      );
    } catch (failure) {
      if (!isCurrent()) return;
      logFailure('a view to select from could not be read', failure);
      runInAction(() => (this.hasFailed = true));
    }
  }

  retry = async (): Promise<void> => {
    if (this.showing) await this.init(this.showing);
  };

  unmount(): void {
    this.showings.drop();
    this.updateView.stop();
    this.display?.clearView();
    this.display = this.filter = this.showing = undefined;
    this.hasFailed = false;
  }

  setDisabled(isDisabled: boolean): void {
    this.isDisabled = isDisabled;
    this.display?.setDisabled(isDisabled);
  }

  onChangeSearchValue(text: string): void {
    if (!this.filter) return;
    this.filter = FilterValue.set(this.filter, text);
    this.updateView([...ViewUtils.toViewFilters(this.showing?.variables), ...(text ? [this.filter] : [])]);
  }

  private findSearchFilter = (filters: readonly ViewFilterDefinition[] = []): ViewFilterDefinition | undefined =>
    filters.find(({ type }) => type === VIEW_FILTER_TYPE.TEXT);
}
