import equal from 'fast-deep-equal';
import { action, makeObservable, observable, observableRef } from 'mobx';
import { useInject } from '~/kernel/injection/useInject';
import { ViewType } from '~/entities/view/ViewType';
import type { CafmMark } from '../cafm/CafmFormData';
import { getSource } from '../cafm/getSource';
import type { ViewDisplayItemsPresenter } from '../display/ViewDisplayItemsPresenter';
import type { ViewItem } from '../display/ViewItem';
import { type ViewFilterEntry, ViewUtils } from '../display/ViewUtils';
import { LinkedItems } from './LinkedItems';
import type { GetView } from './ViewFieldPresenter';

interface Params {
  document: ViewItem | null;
  disabled: boolean;
  getView: GetView;
  /** The user has removed the drawing. */
  onDelete: () => void;
}

/** One empty id, since an empty list would be no condition and bring every drawing. */
const toIds = (document: ViewItem | null): string[] => [document?.id ?? ''];
const toViewFilters = (document: ViewItem | null): ViewFilterEntry[] =>
  ViewUtils.toViewFilters({ ids: toIds(document) });

/** The drawing of a form on which the user marks a place. It is shown as the only row of its view. */
export class CafmFieldPresenter {
  isOpenSelectDialog = false;
  isOpenCafmDialog = false;
  /** The drawing that is being marked. The form gets it together with the marks. */
  document: ViewItem | null;
  /** The marks that the form has on this drawing, or had on it until somebody replaced the drawing. */
  marks: readonly CafmMark[] = [];
  private listed: ViewItem | null;
  private readonly list = new LinkedItems();

  constructor(private readonly own: Params) {
    this.document = this.listed = own.document;
    makeObservable<this, 'listed'>(this, {
      listed: observableRef,
      isOpenSelectDialog: observable,
      isOpenCafmDialog: observable,
      document: observableRef,
      marks: observableRef,
      setIsOpenSelectDialog: action,
      setIsOpenCafmDialog: action,
      setFieldData: action,
      onApply: action,
    });
  }

  /** The drawing is gone, or this user may not see it. */
  get isMissing(): boolean {
    return Boolean(this.listed && this.list.isMissing(this.listed));
  }

  get hasFailed(): boolean {
    return this.list.hasFailed;
  }

  /** With `removable`, the row has a button that removes the drawing from the form. */
  async showView(viewId: string, container: HTMLElement, removable: boolean): Promise<void> {
    const isShown = await this.list.show(
      container,
      () => this.own.getView(viewId),
      () => ({
        display: useInject<ViewDisplayItemsPresenter>(ViewType.List),
        options: {
          removable,
          disabled: this.own.disabled,
          onClickItem: () => this.onClickItem(),
          onRemoveItem: this.onDeleteItem,
        },
        filters: toViewFilters(this.listed),
      }),
    );
    if (isShown) void this.list.take(toIds(this.listed));
  }

  clearView(): void {
    this.list.clear();
  }

  setDisabled(isDisabled: boolean): void {
    this.own.disabled = isDisabled;
    this.list.display?.setDisabled(isDisabled);
  }

  setIsOpenSelectDialog(isOpen: boolean): void {
    this.isOpenSelectDialog = isOpen;
  }

  setIsOpenCafmDialog(isOpen: boolean): void {
    this.isOpenCafmDialog = isOpen;
  }

  /** Follows the form's value, which others can change, too. */
  setFieldData(document: ViewItem | null, marks: readonly CafmMark[]): void {
    if (!this.isOpenCafmDialog) this.document = document;
    if (document?.id === this.document?.id) this.marks = marks;
    if (equal(document, this.listed)) return;
    this.listed = document;
    void this.list.take(toIds(document), this.list.display?.updateView(toViewFilters(document)));
  }

  /** The user has chosen a drawing, and marks the place on it next. */
  onApply(items: readonly ViewItem[]): void {
    const document = items[0] ?? null;
    this.document = document;
    this.marks = [];
    this.setIsOpenCafmDialog(Boolean(getSource(document)));
  }

  onClickItem(): void {
    if (getSource(this.document)) this.setIsOpenCafmDialog(true);
  }

  onDeleteItem = (id: string): void => {
    if (id !== this.document?.id) return;
    this.own.onDelete();
  };
}
