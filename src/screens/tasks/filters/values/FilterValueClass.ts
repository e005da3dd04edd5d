import { dom, type Elements } from '~/page-framework/dom/dom';
import type { ValueProcessor, ViewValue } from '~/page-framework/filters/FilterDefinition';

/** The value of a task filter, as it is stored: a text, a time in milliseconds or a flag. '' means none. */
export type StoredValue = string | number | boolean;

/**
 * The base of the filters whose value is picked in a pane. The pane is drawn at each opening, in the current language.
 */
export abstract class PaneFilterValueClass implements ValueProcessor<StoredValue> {
  readonly isRequireOpenPane = true;

  toInternalValue = (stored: unknown): StoredValue => (stored ?? '') as StoredValue;
  toExternalValue = (value: StoredValue): unknown => value;
  toPopupViewValue = (value: StoredValue): ViewValue | Promise<ViewValue> => this.toFilterViewValue(value);

  getElement(): Elements {
    const element = dom.parse('<div></div>');
    this.updateContent(element);
    return element;
  }

  isSelected(): boolean {
    return Boolean(this.getValue());
  }

  toFilterViewValue(value: StoredValue): ViewValue | Promise<ViewValue> {
    return { value: this.toViewValue(value) };
  }

  abstract toViewValue(value: StoredValue): string;
  abstract getValue(): StoredValue;
  abstract setValue(value: StoredValue): void;
  /** Draws the pane. */
  protected abstract updateContent(element: Elements): void;
}
