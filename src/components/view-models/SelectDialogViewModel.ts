import { type DialogParams, DialogViewModel } from './DialogViewModel';

/** What a dialog needs of the presenter of its selection. */
export interface DialogSelection {
  onOpen(): void;
  onClose(): void;
}

/** Couples a dialog with a selection, which lives from `open` to `close`. */
export class SelectDialogViewModel<
  Selection extends DialogSelection = DialogSelection,
  Params extends DialogParams = DialogParams,
> extends DialogViewModel<Params> {
  constructor(
    readonly selectionPresenter: Selection,
    params?: Params,
  ) {
    super(params);
  }

  override open(): void {
    this.selectionPresenter.onOpen();
    this.init();
    super.open();
  }

  override close(): void {
    this.selectionPresenter.onClose();
    super.close();
  }
}
