import { Specification } from './Specification';

/** Satisfied by items without a value in the field. Works in memory only. */
export class EmptyFieldSpecification extends Specification {
  constructor(readonly fieldName: string) {
    super();
  }

  isSatisfiedBy(item: object): boolean {
    return !(item as Record<string, unknown>)[this.fieldName];
  }
}
