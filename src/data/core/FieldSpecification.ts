import type { Operator } from './Operators';
import { Specification } from './Specification';
import { SpecificationParam } from './SpecificationParam';

/** A condition on one field. */
export class FieldSpecification extends Specification {
  constructor(
    readonly fieldName: string,
    readonly operator: Operator,
    readonly value: unknown,
  ) {
    super();
  }

  isSatisfiedBy(item: object): boolean {
    return this.operator.check((item as Record<string, unknown>)[this.fieldName], this.value);
  }

  override getParams(): SpecificationParam {
    return new SpecificationParam(this.fieldName, this.value, this.operator.type);
  }

  override getOperator(): Operator {
    return this.operator;
  }
}
