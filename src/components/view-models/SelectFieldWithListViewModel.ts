import type { DialogParams } from './DialogViewModel';
import { type DialogSelection, SelectDialogViewModel } from './SelectDialogViewModel';

interface FieldSelection<Item> extends DialogSelection {
  setSelectedIds(ids: readonly string[]): void;
  setItems(items: readonly Item[]): void;
}

export interface FieldData<Item> {
  items: readonly Item[];
  selectedItemIds: readonly string[];
}

/** A select dialog that starts with the current value of a form field selected. */
export class SelectFieldWithListViewModel<
  Item,
  Selection extends FieldSelection<Item> = FieldSelection<Item>,
  Params extends DialogParams = DialogParams,
> extends SelectDialogViewModel<Selection, Params> {
  setFieldData({ items, selectedItemIds }: FieldData<Item>): void {
    // The ids come first: `setItems` uses them to mark the selected items.
    this.selectionPresenter.setSelectedIds(selectedItemIds);
    this.selectionPresenter.setItems(items);
  }
}
