import { FILTER_OPERATOR } from './FILTER_OPERATOR';

/** One condition on its way to a server or to the local database. */
export class SpecificationParam {
  readonly value: unknown;

  constructor(
    readonly fieldName: string,
    value: unknown,
    readonly operator: string | null,
  ) {
    // Neither addresses nor the phone's bridge can carry a set.
    this.value = value instanceof Set ? [...value] : value;
  }

  toFilterQueryParam(): Record<string, unknown> | null {
    return this.operator ? { [`${this.fieldName}.${this.operator}`]: this.value } : null;
  }

  toQueryParam(): Record<string, unknown> | null {
    return this.value || this.value === false ? { [this.fieldName]: this.value } : null;
  }

  toFilterJSONParam(): Record<string, Record<string, unknown>> | null {
    return this.fieldName && this.operator ? { [this.fieldName]: { [this.operator]: this.value } } : null;
  }

  isFilterOperator(): boolean {
    return this.operator !== null && this.operator in FILTER_OPERATOR;
  }
}
