import type { Elements } from '../dom/dom';
import type { FilterTreeConst } from './FilterTreeConst';

export type FilterType = (typeof FilterTreeConst.TYPE)[keyof typeof FilterTreeConst.TYPE];

export interface ViewValue {
  /** A translation key or plain text, never markup. */
  value?: string;
  options?: { isDeleted?: boolean };
}

type ViewAnswer = ViewValue | undefined | Promise<ViewValue | undefined>;

/** Supplied by a screen to convert, display and edit a filter's value. The methods must accept `DEFAULT_VALUE`, too. */
export interface ValueProcessor<Value = unknown, Params = unknown> {
  /** The value is picked in a pane; without one the filter is only switched on and off. */
  isRequireOpenPane?: boolean;
  toInternalValue(stored: unknown): Value;
  toExternalValue(value: Value): unknown;
  toViewValue(value: Value): string;
  /** For the chip. */
  toFilterViewValue(value: Value, params: Params): ViewAnswer;
  /** For the row of the popup. */
  toPopupViewValue?(value: Value, params: Params): ViewAnswer;
  getValue(params: Params): Value;
  getElement?(params: Params): Elements;
  setValue?(value: Value, params: Params): void;
  onShow?(): void;
  isSelected?(): boolean;
}

/** A filter, or a group of them. The root group has the empty key. */
export interface FilterDefinition {
  key: string;
  type: FilterType;
  icon?: string;
  title?: string;
  /** The key of the message above the group's rows or the filter's pane. */
  prompt?: string;
  valueProcessor?: ValueProcessor;
  processorParams?: unknown;
  valueOptions?: object;
  children?: readonly string[];
  uiTestId?: string;
}

export interface FilterState {
  state: number;
  value: unknown;
}

export interface FilterNode extends FilterDefinition, FilterState {
  id: string;
  children: string[];
}
