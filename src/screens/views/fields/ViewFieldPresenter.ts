import equal from 'fast-deep-equal';
import { makeObservable, observable, observableRef, runInAction } from 'mobx';
import { useInject } from '~/kernel/injection/useInject';
import { logFailure } from '~/server/rest/failures/logFailure';
import type { View } from '~/entities/view/View';
import { ViewType } from '~/entities/view/ViewType';
import { DialogViewModel } from '~/components/view-models/DialogViewModel';
import { type AddItemDialog, addDialogPresenterByType } from '../display/addDialogPresenterByType';
import { canCreateItem } from '../display/canCreateItem';
import type { ViewDisplayItemsPresenter } from '../display/ViewDisplayItemsPresenter';
import type { ViewItem } from '../display/ViewItem';
import { type ViewFilterEntry, ViewUtils } from '../display/ViewUtils';
import { LinkedItems } from './LinkedItems';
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
  /** The links are still the same: only what is stored with them has changed. */
  onUpdate: (update: (links?: readonly ViewItem[]) => readonly ViewItem[]) => void;
}

const toIds = (links: readonly ViewItem[]): string[] => links.map(({ id }) => id);

/** One empty id, since an empty list would be no condition and bring every item. */
const toViewFilters = (links: readonly ViewItem[]): ViewFilterEntry[] =>
  ViewUtils.toViewFilters({ ids: links.length ? toIds(links) : [''] });

/** The items of a view that a form is linked to. While `isOpen`, the user picks them in a dialog. */
export class ViewFieldPresenter extends DialogViewModel {
  /** False until the view and its rules are read. */
  canCreate = false;
  private view?: View;
  private links: readonly ViewItem[] = [];
  private isDisabled = false;
  /** One dialog for all creations, so that an impatient second click opens no second one. */
  private addDialog?: AddItemDialog;
  private readonly list = new LinkedItems();

  constructor(private readonly own: Params) {
    super();
    makeObservable<this, 'addDialog'>(this, { canCreate: observable, addDialog: observableRef });
  }

  get hasFailed(): boolean {
    return this.list.hasFailed;
  }

  get isListLoading(): boolean {
    return this.list.isLoading;
  }

  /** The item of a link is gone, or this user may not see it. */
  isMissing = (link: ViewItem): boolean => this.list.isMissing(link);

  /** The user waits for the dialog of a linked item, or of a new one. */
  get isOpeningDialog(): boolean {
    return Boolean(this.addDialog?.isOpening || this.list.display?.isOpeningDialog);
  }

  /** Lists the linked items. With `removable`, each has a button that removes its link. */
  async showView(viewId: string, container: HTMLElement, removable: boolean): Promise<void> {
    const isShown = await this.list.show(
      container,
      () => this.own.getView(viewId),
      (view) => {
        this.view = view;
        void this.requestCanCreateHook(view);
        return {
          display: useInject<ViewDisplayItemsPresenter>(ViewType.List),
          options: { removable, disabled: this.isDisabled, onRemoveItem: this.onDeleteItem },
          filters: toViewFilters(this.links),
        };
      },
    );
    if (!isShown) return;
    void this.list.take(toIds(this.links));
    if (this.own.autoUpdate) this.updateLinks();
  }

  clearView(): void {
    this.list.clear();
    // The dialog would appear when the form has gone.
    if (this.addDialog?.isOpening) this.addDialog.onClose();
  }

  setFieldData(links: readonly ViewItem[]): void {
    const ids = toIds(links);
    const isSame = ids.join() === toIds(this.links).join();
    this.links = links;
    const { display } = this.list;
    if (!isSame)
      void this.list.take(
        ids,
        display?.replaceItems(toViewFilters(links), ({ id }) => ids.includes(id)),
      );
  }

  setDisabled(isDisabled: boolean): void {
    this.isDisabled = isDisabled;
    this.list.display?.setDisabled(isDisabled);
  }

  onClickAdd(initData: object): void {
    const { forCreate } = this.view ?? {};
    const key = forCreate?.type && addDialogPresenterByType[forCreate.type];
    if (!forCreate || !key) return;
    const dialog = this.addDialog ?? useInject(key);
    runInAction(() => (this.addDialog = dialog));
    void dialog.showModal({ data: forCreate, initData, onCreate: (item) => this.onCreateItem(item) });
  }

  toFormDataItem = (item: ViewItem): ViewItem => toFormDataItem(item, this.own.fields);

  private onCreateItem(item: { id: string }): void {
    this.own.onChange([...this.links, this.toFormDataItem(item as ViewItem)]);
  }

  /** The item itself stays. */
  onDeleteItem = (id: string): void => this.own.onChange(this.links.filter((link) => link.id !== id));

  private async requestCanCreateHook(view: View): Promise<void> {
    try {
      const canCreate = await canCreateItem(view);
      if (view === this.view) runInAction(() => (this.canCreate = canCreate));
    } catch (failure) {
      logFailure('the rules of a linked form could not be read', failure);
    }
  }

  /**
   * Links whose items have not come stay as they are: this user may not be allowed to see them all. So do those that a
   * colleague has updated meanwhile.
   */
  private updateLinks(): void {
    const { items = [], isLoading = true, hasFailed } = this.list.display ?? {};
    if (isLoading || hasFailed) return;
    const former = new Map(this.links.map((link) => [link.id, link]));
    const latest = new Map(items.map((item) => [item.id, this.toFormDataItem(item)]));
    const update = (link: ViewItem) => (equal(link, former.get(link.id)) && latest.get(link.id)) || link;
    this.own.onUpdate((links = []) => links.map(update));
  }
}
