/*
 * Keeps a ticked and an enabled flag in the pane's scope and tells listeners when they are set. A
 * tap on the content flips the tick through `setState`, the same way that calling code uses;
 * `enable` and `disable` work alike for the other flag. The getters read the scope, so it is the
 * single place where the state lives.
 */
import { ListenersCollectionClass } from '~/kernel/base/ListenersCollectionClass';
import { BasePaneClass, type PaneOptions } from '../dom/BasePaneClass';
import type { Elements } from '../dom/dom';
import { onOwnTap } from '../dom/onOwnTap';
import { keepTicks } from './keepTicks';

export interface CheckboxScope {
  isChecked: boolean;
  isEnabled: boolean;
}

export interface CheckboxOptions extends PaneOptions<CheckboxScope> {
  onCheck?: () => unknown;
  onUncheck?: () => unknown;
  onStateSet?: (isChecked: boolean) => unknown;
  onEnable?: () => unknown;
  onDisable?: () => unknown;
}

export class CheckboxClass extends BasePaneClass<CheckboxScope> {
  private readonly listeners = new ListenersCollectionClass({
    check: true,
    uncheck: true,
    stateSet: true,
    enable: true,
    disable: true,
  });

  override defineScope(): CheckboxScope {
    return { isChecked: false, isEnabled: true };
  }

  override init(options: CheckboxOptions = {}): void {
    super.init(options);
  }

  override prepareContent(content?: Elements): void {
    super.prepareContent(content);
    if (!content?.length) return;
    // Passes a function instead of a value, so that the current state is read at each call.
    keepTicks(content, () => this.isChecked());
    onOwnTap(content, () => {
      // Being disabled stops taps only; code can still change the tick with `setState`.
      if (this.isEnabled()) this.setState(!this.isChecked());
    });
  }

  onCheck(listener?: () => unknown): void {
    this.listeners.add('check', listener);
  }

  onUncheck(listener?: () => unknown): void {
    this.listeners.add('uncheck', listener);
  }

  onStateSet(listener?: (isChecked: boolean) => unknown): void {
    this.listeners.add('stateSet', listener);
  }

  onEnable(listener?: () => unknown): void {
    this.listeners.add('enable', listener);
  }

  onDisable(listener?: () => unknown): void {
    this.listeners.add('disable', listener);
  }

  isChecked(): boolean {
    return this.scope.isChecked;
  }

  isEnabled(): boolean {
    return this.scope.isEnabled;
  }

  /**
   * The scope changes before the listeners run, so they can read the new state. They are told even
   * if nothing changed: a second `setState(true)` calls `check` and `stateSet` again.
   */
  setState(isChecked: boolean): void {
    this.scope.isChecked = isChecked;
    this.listeners.callAll(isChecked ? 'check' : 'uncheck');
    this.listeners.callAll('stateSet', isChecked);
  }

  /** Like `setState`, but does not notify the listeners. */
  updateState(isChecked: boolean): void {
    this.scope.isChecked = isChecked;
  }

  enable(): void {
    this.scope.isEnabled = true;
    this.listeners.callAll('enable');
  }

  disable(): void {
    this.scope.isEnabled = false;
    this.listeners.callAll('disable');
  }
}
