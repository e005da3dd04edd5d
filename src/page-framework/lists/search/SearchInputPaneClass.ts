/*
 * Debounces the changes of the bound text and reports them to its listeners. With the default
 * delay of 1000 ms, typing a and then b 300 ms later gives one report, ab, 1000 ms after the b. A
 * tap on the clean button is reported at once, through listeners of its own.
 */
import { ListenersCollectionClass } from '~/kernel/base/ListenersCollectionClass';
import { debounce, type Debounced } from '~/kernel/values/debounce';
import type { PaneOptions } from '../../dom/BasePaneClass';
import type { Elements } from '../../dom/dom';
import { BoundSearchPane, type SearchScope } from './BoundSearchPane';
import { SEARCH_DELAY_MS } from './SEARCH_DELAY_MS';

export interface SearchInputOptions extends PaneOptions<SearchScope> {
  search?: { delay?: number };
  onChange?: (text: string) => void;
  onClean?: () => void;
}

/** A search field that calls `onChange` when the user has stopped typing. */
export class SearchInputPaneClass extends BoundSearchPane<SearchScope> {
  private readonly listeners = new ListenersCollectionClass({ change: true, clean: true });
  private report: Debounced<unknown, [string]> = this.makeReport();
  private isUpdateEnabled = true;

  override init(options: SearchInputOptions = {}): void {
    super.init(options);
    // The watcher reads this.report at each change, so the function made here takes over from the
    // first one. A delay of 0 is kept, since the default fills in only for undefined.
    this.report = this.makeReport(options.search?.delay);
  }

  override prepareContent(content?: Elements): void {
    super.prepareContent(content);
    this.onScopeFieldChanged('value', () => {
      if (this.isUpdateEnabled) this.report(this.getValue());
    });
  }

  onChange(listener?: (text: string) => void): void {
    this.listeners.add('change', listener);
  }

  onClean(listener?: () => void): void {
    this.listeners.add('clean', listener);
  }

  /** Clears the field without notifying the listeners. */
  softReset(): void {
    // Reporting is off while the value is set, and stop drops a report of earlier typing that is
    // still waiting. Reporting is on afterwards, even if it was off before the call.
    this.disableUpdate();
    this.report.stop();
    this.reset();
    this.enableUpdate();
  }

  enableUpdate(): void {
    this.isUpdateEnabled = true;
  }

  disableUpdate(): void {
    this.isUpdateEnabled = false;
  }

  protected override onCleaned(): void {
    this.listeners.callAll('clean');
  }

  private makeReport(delayMs = SEARCH_DELAY_MS) {
    return debounce((text: string) => this.listeners.callAll('change', text), delayMs);
  }
}
