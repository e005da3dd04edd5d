import { action, makeObservable, observable, observableRef } from 'mobx';
import { latestOnly } from '~/kernel/values/latestOnly';
import { logFailure } from '~/server/rest/failures/logFailure';
import type { View } from '~/entities/view/View';
import type { ShowViewOptions, ViewDisplayItemsPresenter } from './ViewDisplayItemsPresenter';
import type { ViewFilterEntry } from './ViewUtils';

interface Display {
  /** Undefined if this version of the app cannot display the view. */
  display?: ViewDisplayItemsPresenter;
  options?: Omit<ShowViewOptions, 'view'>;
  filters?: readonly ViewFilterEntry[];
}

/** A view in an element of a picker or a form field, which knows only the view's id. */
export class HostedView {
  /** The view could not be read. If its items could not, the display says so itself. */
  hasFailed = false;
  display?: ViewDisplayItemsPresenter;
  private isReading = false;
  private readonly showings = latestOnly();

  constructor() {
    makeObservable<this, 'isReading' | 'change'>(this, {
      hasFailed: observable,
      display: observableRef,
      isReading: observable,
      change: action,
    });
  }

  /** The display is not drawn yet. Once it is, it shows by itself that its items are loading. */
  get isLoading(): boolean {
    return !this.hasFailed && (this.isReading || this.display?.isDrawn === false);
  }

  /** Resolves with true when the first page has arrived or failed, unless the view has been cleared meanwhile. */
  async show(
    container: HTMLElement,
    readView: () => Promise<View | undefined>,
    toDisplay: (view: View) => Display,
  ): Promise<boolean> {
    this.clear();
    const isCurrent = this.showings.next();
    this.change({ isReading: true });
    try {
      const view = await readView();
      if (!isCurrent()) return false;
      this.change({ isReading: false });
      if (!view) return false;
      const { display, options, filters } = toDisplay(view);
      this.change({ display });
      await display?.showView(container, { ...options, view }, filters);
    } catch (failure) {
      if (!isCurrent()) return false;
      logFailure('a view could not be read', failure);
      this.change({ hasFailed: true });
    }
    return isCurrent();
  }

  clear(): void {
    this.showings.drop();
    this.display?.clearView();
    this.change({ display: undefined, hasFailed: false, isReading: false });
  }

  private change(state: { display?: ViewDisplayItemsPresenter; hasFailed?: boolean; isReading?: boolean }): void {
    Object.assign(this, state);
  }
}
