import { makeObservable, observableRef, runInAction } from 'mobx';
import { useInject } from '~/kernel/injection/useInject';
import type { View } from '~/entities/view/View';
import type { MountedDialog } from '~/components/root/mountInBody';
import { addDialogPresenterByType, type AddItemDialog } from './addDialogPresenterByType';
import { type ItemDialog, itemDialogPresenterByType } from './itemDialogPresenterByType';
import { openItems } from './openItems';
import type { ViewDisplayItemsPresenter } from './ViewDisplayItemsPresenter';

/** The dialogs that are opened from a view: of an item, of a new one, and of actions on the selected ones. */
export class ViewDialogs {
  private item?: ItemDialog;
  private newItem?: AddItemDialog;
  private actions?: MountedDialog;
  private isClosed = false;

  constructor(private readonly view: View) {
    makeObservable<this, 'item' | 'newItem'>(this, { item: observableRef, newItem: observableRef });
  }

  /** The user waits for the dialog of an item. */
  get isOpening(): boolean {
    return Boolean(this.item?.isOpening || this.newItem?.isOpening);
  }

  openItem(id: string): void {
    const { view } = this;
    const key = view.query?.type && itemDialogPresenterByType[view.query.type];
    if (!key || openItems.has(id)) return;
    this.dropOpening();
    const dialog = useInject(key);
    runInAction(() => (this.item = dialog));
    openItems.add({ id, viewId: view.id });
    void dialog.showModal({ id, onClose: () => openItems.remove(id) });
  }

  /** Returns whether the dialog has opened. If not, the user has been told. */
  async openNewItem(initData: object, onCreate: (item: { id: string }) => void): Promise<boolean> {
    const { forCreate } = this.view;
    const key = forCreate?.type && addDialogPresenterByType[forCreate.type];
    // An impatient second press would open a second dialog.
    if (!key || this.newItem?.isOpening) return false;
    this.dropOpening();
    const dialog = useInject(key);
    runInAction(() => (this.newItem = dialog));
    await dialog.showModal({ data: forCreate, initData, onCreate });
    return dialog.isOpen;
  }

  /** One that is still loading would appear over what the user has chosen meanwhile. */
  dropOpening(): void {
    for (const dialog of [this.item, this.newItem]) if (dialog?.isOpening) dialog.onClose();
  }

  async openActions(display: ViewDisplayItemsPresenter): Promise<void> {
    const { drawActionDialog } = await import('./drawActionDialog');
    if (!this.isClosed) this.actions ??= drawActionDialog(display);
  }

  closeActions(): void {
    this.actions?.remove();
    this.actions = undefined;
  }

  /** The view is no longer shown. */
  close(): void {
    this.isClosed = true;
    this.closeActions();
    // With unsaved changes, a dialog asks by itself when its page is left.
    for (const dialog of [this.item, this.newItem]) if (!dialog?.hasChanges) dialog?.onClose();
  }
}
