import type { Item, Operator } from './Operators';
import type { SpecificationParam } from './SpecificationParam';

/** A filter on entities, which a list, a server and the local database can each apply. */
export abstract class Specification {
  /** Makes the test for a list of items. */
  abstract toTest(): (item: Item) => boolean;

  isSatisfiedBy(item: object): boolean {
    return this.toTest()(item as Item);
  }

  getParams(): SpecificationParam | null {
    return null;
  }

  getOperator(): Operator | null {
    return null;
  }
}
