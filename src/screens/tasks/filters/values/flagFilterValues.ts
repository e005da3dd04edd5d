import type { ValueProcessor } from '~/page-framework/filters/FilterDefinition';
import { dayFilters } from '../dayFilters';
import type { StoredValue } from './FilterValueClass';

/** A filter that is only switched on and off. Its title says all, so its value has no text. */
export class FlagFilterValueClass implements ValueProcessor<StoredValue> {
  readonly isRequireOpenPane = false;
  toInternalValue = (stored: unknown): StoredValue => stored as StoredValue;
  toExternalValue = (value: StoredValue): StoredValue => value;
  toViewValue = (): string => '';
  toFilterViewValue = () => ({ value: '' });
  toPopupViewValue = () => ({ value: '' });

  getValue(): StoredValue {
    return true;
  }
}

export class TodayFilterValueClass extends FlagFilterValueClass {
  override getValue(): StoredValue {
    return dayFilters.today();
  }
}

export class OverdueTodayFilterValueClass extends FlagFilterValueClass {
  override getValue(): StoredValue {
    return dayFilters.overDueToday();
  }
}
