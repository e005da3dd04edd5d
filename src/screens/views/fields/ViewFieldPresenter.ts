import { makeObservable, observable, runInAction } from 'mobx';
import { useInject } from '~/kernel/injection/useInject';
import { latestOnly } from '~/kernel/values/latestOnly';
import { logFailure } from '~/server/rest/logFailure';
import type { View } from '~/entities/view/View';
import { ViewType } from '~/entities/view/ViewType';
import { DialogViewModel } from '~/components/view-models/DialogViewModel';
import { type AddItemDialog, addDialogPresenterByType } from '../display/addDialogPresenterByType';
import { canCreateItem } from '../display/canCreateItem';
import type { ViewDisplayItemsPresenter } from '../display/ViewDisplayItemsPresenter';
import type { ViewItem } from '../display/ViewItem';
import { type ViewFilterEntry, ViewUtils } from '../display/ViewUtils';
import { toFormDataItem } from './toFormDataItem';

/** Reads a view by its id. */
export type GetView = (id: string) => Promise<View | undefined>;

interface Params {
  getView: GetView;
  /** The paths of the values that are stored with each link. */
  fields: readonly string[];
  /** Stores these values anew once the items have been read. */
  autoUpdate: boolean;
  onChange: (links: readonly ViewItem[]) => void;
}

const toIds = (links: readonly ViewItem[]): string[] => links.map(({ id }) => id);

/** One empty id, since an empty list would be no condition and bring every item. */
const toViewFilters = (links: readonly ViewItem[]): ViewFilterEntry[] =>
  ViewUtils.toViewFilters({ ids: links.length ? toIds(links) : [''] });

/** The items of a view that a form is linked to. While `isOpen`, the user picks them in a dialog. */
export class ViewFieldPresenter extends DialogViewModel {
  /** False until the view and its rules are read. */
  canCreate = false;
  /** The view could not be read. If its items could not, the list says so itself. */
  hasFailed = false;
  private view?: View;
  private links: readonly ViewItem[] = [];
  private display?: ViewDisplayItemsPresenter;
  private isDisabled = false;
  /** One for all creations, so that an impatient second click opens no second dialog. */
  private addDialog?: AddItemDialog;
  private readonly showings = latestOnly();

  constructor(private readonly own: Params) {
    super();
    makeObservable(this, { canCreate: observable, hasFailed: observable });
  }

  /** Lists the linked items. With `isRemovable`, each has a button that removes its link. */
  async showView(viewId: string, container: HTMLElement, isRemovable: boolean): Promise<void> {
    this.clearView();
    const isCurrent = this.showings.next();
    runInAction(() => (this.hasFailed = false));
    try {
      this.view = await this.own.getView(viewId);
      if (!this.view || !isCurrent()) return;
      void this.requestCanCreateHook(this.view);
      await this.list(this.view, container, isRemovable);
      if (this.own.autoUpdate && isCurrent()) this.updateLinks();
    } catch (failure) {
      if (!isCurrent()) return;
      logFailure('the view of a form field could not be read', failure);
      runInAction(() => (this.hasFailed = true));
    }
  }

  clearView(): void {
    this.showings.drop();
    this.display?.clearView();
    this.display = undefined;
  }

  setFieldData(links: readonly ViewItem[]): void {
    const isSame = toIds(links).join() === toIds(this.links).join();
    this.links = links;
    if (!isSame) void this.display?.updateView(toViewFilters(links));
  }

  setDisabled(isDisabled: boolean): void {
    this.isDisabled = isDisabled;
    this.display?.setDisabled(isDisabled);
  }

  onClickAdd(initData: object): void {
    const { forCreate } = this.view ?? {};
    const key = forCreate?.type && addDialogPresenterByType[forCreate.type];
    if (!forCreate || !key) return;
    this.addDialog ??= useInject(key);
    void this.addDialog.showModal({ data: forCreate, initData, onCreate: (item) => this.onCreateItem(item) });
  }

  toFormDataItem = (item: ViewItem): ViewItem => toFormDataItem(item, this.own.fields);

  private onCreateItem(item: { id: string }): void {
    this.own.onChange([...this.links, this.toFormDataItem(item as ViewItem)]);
  }

  /** The item itself stays. */
  private onDeleteItem(id: string): void {
    this.own.onChange(this.links.filter((link) => link.id !== id));
  }

  private async list(view: View, container: HTMLElement, isRemovable: boolean): Promise<void> {
    const display = useInject<ViewDisplayItemsPresenter>(ViewType.List);
    this.display = display;
    const onRemoveItem = (id: string) => this.onDeleteItem(id);
    const options = { view, removable: isRemovable, disabled: this.isDisabled, onRemoveItem };
    await display.showView(container, options, toViewFilters(this.links));
  }

  private async requestCanCreateHook(view: View): Promise<void> {
    try {
      const canCreate = await canCreateItem(view);
      if (view === this.view) runInAction(() => (this.canCreate = canCreate));
    } catch (failure) {
      logFailure('the rules of a linked form could not be read', failure);
    }
  }

  /** Only some of many items have been read. The links to the others stay as they are. */
  private updateLinks(): void {
    const { items = [], isLoading, hasFailed, hasMore } = this.display ?? {};
    if (isLoading || hasFailed) return;
    const ids = new Set(toIds(items));
    const others = hasMore?.() ? this.links.filter(({ id }) => !ids.has(id)) : [];
    this.own.onChange([...items.map(this.toFormDataItem), ...others]);
  }
}
