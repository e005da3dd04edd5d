import type { Item } from './Operators';
import { Specification } from './Specification';

/** Satisfied by items without a value in the field. Works in memory only. */
export class EmptyFieldSpecification extends Specification {
  constructor(readonly fieldName: string) {
    super();
  }

  toTest(): (item: Item) => boolean {
    return (item) => !item[this.fieldName];
  }
}
