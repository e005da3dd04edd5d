import type { Item, Operator } from './Operators';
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

  toTest(): (item: Item) => boolean {
    return this.operator.test(this.fieldName, this.value);
  }

  override getParams(): SpecificationParam {
    return new SpecificationParam(this.fieldName, this.value, this.operator.type);
  }

  override getOperator(): Operator {
    return this.operator;
  }
}
