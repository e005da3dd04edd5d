import { action, actionBound, computed, makeObservable, observable } from 'mobx';
import { type PageLock, pageLock } from '~/page-framework/core/PageLock';
import { ScrollMainContainerController } from './ScrollMainContainerController';

export interface DialogParams {
  /** Despite its name, locks the scrolling of the page behind the dialog. */
  useEnableScrolling?: boolean;
  /**
   * The host page's own `keydown` listener on the document, which is removed while the dialog is open. A page that uses
   * `hotKeys` must not pass one: closing the dialog would add it for every page.
   */
  hotKeyMethod?: (event: KeyboardEvent) => void;
}

/** Whether a dialog is open and loading. While it is open, it holds the `PageLock`. */
export class DialogViewModel<Params extends DialogParams = DialogParams> {
  protected params: Params;
  protected scrollController: ScrollMainContainerController | undefined;
  private isOpened = false;
  private isBusy = false;

  constructor(
    params = {} as Params,
    private readonly lock: PageLock = pageLock,
  ) {
    this.params = params;
    this.initParams(params);
    makeObservable<this, 'isOpened' | 'isBusy'>(this, {
      isOpened: observable,
      isBusy: observable,
      isOpen: computed,
      isLoading: computed,
      open: actionBound,
      close: actionBound,
      setIsLoading: action,
    });
  }

  get isOpen(): boolean {
    return this.isOpened;
  }

  get isLoading(): boolean {
    return this.isBusy;
  }

  initParams(params: Params): void {
    this.params = params;
    this.scrollController = params.useEnableScrolling ? new ScrollMainContainerController(this.lock) : undefined;
  }

  /** Finds the page container to lock. Call it before `open`. */
  init(): void {
    this.scrollController?.init();
  }

  open(): void {
    this.lock.hold(this, { keys: this.params.hotKeyMethod });
    this.scrollController?.disable();
    this.isOpened = true;
  }

  close(): void {
    this.lock.release(this);
    this.scrollController?.enable();
    this.isOpened = false;
  }

  setIsLoading(isLoading: boolean): void {
    this.isBusy = isLoading;
  }
}
