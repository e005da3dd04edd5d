import { toSearchExpression } from '~/kernel/text/ObjectSearch';
import { FieldSpecification } from './FieldSpecification';
import { type Operator, Operators } from './Operators';
import type { SpecificationBuilder } from './SpecificationBuilder';

/** A condition that has its field but no operator yet. Each method completes it and returns the builder. */
export class SpecificationClause {
  constructor(
    private readonly builder: SpecificationBuilder,
    private readonly fieldName: string,
  ) {}

  equals(value: unknown): SpecificationBuilder {
    return this.add(Operators.EQ, value);
  }

  gte(value: unknown): SpecificationBuilder {
    return this.add(Operators.GTE, value);
  }

  lte(value: unknown): SpecificationBuilder {
    return this.add(Operators.LTE, value);
  }

  hasAnyOf(values: readonly unknown[] | ReadonlySet<unknown>): SpecificationBuilder {
    return this.add(Operators.ANY_OF, values);
  }

  /** The text is found anywhere in the value, in either case, and as most people type it. */
  regExp(text: string): SpecificationBuilder {
    return this.add(Operators.REG_EXP, toSearchExpression(text));
  }

  startWith(text: string): SpecificationBuilder {
    return this.add(Operators.STARTS_WITH, text);
  }

  contains(text: string): SpecificationBuilder {
    return this.add(Operators.CONTAINS, text);
  }

  private add(operator: Operator, value: unknown): SpecificationBuilder {
    return this.builder.addSpecification(new FieldSpecification(this.fieldName, operator, value));
  }
}
