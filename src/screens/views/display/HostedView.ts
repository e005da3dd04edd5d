import { action, makeObservable, observable, observableRef } from 'mobx';
import { latestOnly } from '~/kernel/values/latestOnly';
import { logFailure } from '~/server/rest/logFailure';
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
  private readonly showings = latestOnly();

  constructor() {
    makeObservable<this, 'setHasFailed' | 'setDisplay'>(this, {
      hasFailed: observable,
      display: observableRef,
      setHasFailed: action,
      setDisplay: action,
    });
  }

  /** Resolves with true when the first page has arrived or failed, unless the view has been cleared meanwhile. */
  async show(
    container: HTMLElement,
    readView: () => Promise<View | undefined>,
    toDisplay: (view: View) => Display,
  ): Promise<boolean> {
    this.clear();
    const isCurrent = this.showings.next();
    try {
      const view = await readView();
      if (!view || !isCurrent()) return false;
      const { display, options, filters } = toDisplay(view);
      this.setDisplay(display);
      await display?.showView(container, { ...options, view }, filters);
    } catch (failure) {
      if (!isCurrent()) return false;
      logFailure('a view could not be read', failure);
      this.setHasFailed(true);
    }
    return isCurrent();
  }

  clear(): void {
    this.showings.drop();
    this.display?.clearView();
    this.setDisplay(undefined);
    this.setHasFailed(false);
  }

  private setDisplay(display: ViewDisplayItemsPresenter | undefined): void {
    this.display = display;
  }

  private setHasFailed(hasFailed: boolean): void {
    this.hasFailed = hasFailed;
  }
}
