import { makeObservable, observable, reaction, runInAction } from 'mobx';
import type { Release } from '~/kernel/base/Release';
import { ViewType } from '~/entities/view/ViewType';
import { findViewDisplay } from '../display/findViewDisplay';
import { HostedView } from '../display/HostedView';
import type { ViewDisplayItemsPresenter } from '../display/ViewDisplayItemsPresenter';
import type { ViewItem } from '../display/ViewItem';
import { ViewUtils } from '../display/ViewUtils';
import type { GetView } from './ViewFieldPresenter';

type Variables = Readonly<Record<string, unknown>>;
type Items = readonly ViewItem[];

interface Params {
  getView: GetView;
  /** The properties of each item that the form stores. */
  fields: readonly string[];
  /** Left out if the form stores nothing. */
  onChange?: (items: readonly object[]) => void;
}

const isContinued = (items: Items, former: Items = []) =>
  former.length > 0 && former.length < items.length && former.every((item, index) => item === items[index]);

/** Shows a view inside a form. */
export class ViewDisplayFieldPresenter {
  /** A drawing has no height of its own. */
  isDrawing = false;
  private variables: Variables = {};
  private unfollow?: Release;
  private readonly view = new HostedView();

  constructor(private readonly own: Params) {
    makeObservable(this, { isDrawing: observable });
  }

  get hasFailed(): boolean {
    return this.view.hasFailed;
  }

  get isLoading(): boolean {
    return this.view.isLoading;
  }

  async showView(viewId: string, container: HTMLElement): Promise<void> {
    this.clearView();
    await this.view.show(
      container,
      () => this.own.getView(viewId),
      (view) => {
        const display = findViewDisplay(view);
        runInAction(() => (this.isDrawing = view.class === ViewType.Cafm));
        if (display) this.follow(display);
        return { display, filters: ViewUtils.toViewFilters(this.variables) };
      },
    );
  }

  updateView(variables: Variables): void {
    this.variables = variables;
    void this.view.display?.updateView(ViewUtils.toViewFilters(variables));
  }

  clearView(): void {
    this.unfollow?.();
    this.view.clear();
  }

  /** Further pages, which come when the user scrolls, do not change the form. */
  private follow(display: ViewDisplayItemsPresenter): void {
    const { onChange } = this.own;
    if (!onChange) return;
    this.unfollow = reaction(
      () => (display.isLoading || display.hasFailed ? undefined : display.items),
      (items, former) => {
        if (items && !isContinued(items, former)) onChange(items.map((item) => this.toFormDataItem(item)));
      },
    );
  }

  private toFormDataItem(item: ViewItem): object {
    const { fields } = this.own;
    return Object.fromEntries(fields.filter((field) => item[field]).map((field) => [field, item[field]]));
  }
}
