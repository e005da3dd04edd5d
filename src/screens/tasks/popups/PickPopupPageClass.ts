import type { Elements } from '~/page-framework/dom/dom';
import { BasePopupPageClass } from '~/page-framework/pages/BasePopupPageClass';
import { ModalHeaderPaneClass } from '~/page-framework/widgets/ModalHeaderPaneClass';

/** `isChosen` is false when the popup was closed without a choice. */
export type OnPicked<Picked> = (isChosen: boolean, picked: Picked | undefined) => unknown;

interface PickList<Picked> {
  prepareContent(content: Elements): void;
  onShow(): void;
  onHide(): void;
  getCurrentEntity(): Picked | undefined;
}

/** A popup over the task page that asks for one item of a list. It answers its opener exactly once. */
export abstract class PickPopupPageClass<Picked> extends BasePopupPageClass {
  protected readonly header = new ModalHeaderPaneClass();
  private isChosen = false;
  private callback?: OnPicked<Picked>;

  constructor(
    id: 'task-job-type-popup' | 'task-contract-popup',
    weight: number,
    private readonly title: string,
    private readonly pickList: PickList<Picked>,
  ) {
    super({
      id,
      key: id,
      viewId: `edit-task-v2/${id}`,
      parentPageId: 'edit-task',
      weight,
      overflow: true,
      closeByClick: true,
    });
    this.header.init({ onCloseClick: () => this.closePopup() });
  }

  override prepareDomContent(content: Elements): void {
    this.header.prepareContent(content.find('.modal-header'));
    this.pickList.prepareContent(content);
  }

  /** Without an opener, as after a reload, there is nobody to tell. */
  override hasAccess(): boolean {
    return Boolean(this.callback);
  }

  override onShow(): void {
    this.showPlace();
    this.pickList.onShow();
  }

  override onHide(): void {
    const { callback, isChosen, pickList } = this;
    const picked = pickList.getCurrentEntity();
    this.callback = undefined;
    pickList.onHide();
    callback?.(isChosen, picked);
  }

  protected open(callback: OnPicked<Picked>): void {
    this.isChosen = false;
    this.callback = callback;
    this.showPopup();
  }

  protected choose(): void {
    this.isChosen = true;
    this.closePopup();
  }

  protected showPlace(title = this.title, canGoBack = false): void {
    this.header.setTitle(title);
    this.header.setBackEnabled(canGoBack);
    this.dropScroll();
  }
}
