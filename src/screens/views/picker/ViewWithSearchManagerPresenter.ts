import { action, computed, makeObservable, observableRef, runInAction } from 'mobx';
import { debounce } from '~/kernel/values/debounce';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { View } from '~/entities/view/View';
import { VIEW_FILTER_TYPE } from '~/entities/view/VIEW_FILTER_TYPE';
import type { ViewFilterDefinition } from '~/entities/view/ViewFilterDefinition';
import { ObjectType } from '~/vocabulary/ObjectType';
import { findViewDisplay } from '../display/findViewDisplay';
import { HostedView } from '../display/HostedView';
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

async function readView(id: string): Promise<View | undefined> {
  await awaitStartContexts();
  return DomainContextProvider.queryByType(ObjectType.VIEW).getById(id);
}

/** Shows the items of a view to select from, with a search if the view has a text filter. */
export class ViewWithSearchManagerPresenter {
  private filter?: ViewFilterDefinition;
  private showing?: Showing;
  private isDisabled = false;
  private readonly view = new HostedView();
  private readonly updateView = debounce(
    (filters: ViewFilterEntry[]) => this.view.display?.updateView(filters),
    PAUSE_MS,
  );

  constructor(private readonly onChange: (items: readonly ViewItem[]) => void) {
    makeObservable<this, 'filter'>(this, {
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

  get hasFailed(): boolean {
    return this.view.hasFailed;
  }

  get isLoading(): boolean {
    return this.view.isLoading;
  }

  async init(showing: Showing): Promise<void> {
    this.unmount();
    this.showing = showing;
    const { viewId, container, values: selectedItems, multiple, scrollableTarget, variables } = showing;
    await this.view.show(
      container,
      () => readView(viewId),
      (view) => {
        runInAction(() => (this.filter = view.filters?.find(({ type }) => type === VIEW_FILTER_TYPE.TEXT)));
        const mode = ViewMode.SELECTABLE;
        const { isDisabled: disabled, onChange: onSelect } = this;
        return {
          display: findViewDisplay(view),
          options: { mode, selectedItems, multiple, disabled, scrollableTarget, onSelect },
          filters: ViewUtils.toViewFilters(variables),
        };
      },
    );
  }

  /** Shows the view anew after a failure. */
  retry = async (): Promise<void> => {
    if (this.showing) await this.init(this.showing);
  };

  unmount(): void {
    this.updateView.stop();
    this.view.clear();
    this.filter = this.showing = undefined;
  }

  setDisabled(isDisabled: boolean): void {
    this.isDisabled = isDisabled;
    this.view.display?.setDisabled(isDisabled);
  }

  onChangeSearchValue(text: string): void {
    if (!this.filter) return;
    this.filter = FilterValue.set(this.filter, text);
    this.updateView([...ViewUtils.toViewFilters(this.showing?.variables), ...(text ? [this.filter] : [])]);
  }
}
