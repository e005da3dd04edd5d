import type { Operator } from './Operators';
import type { SpecificationParam } from './SpecificationParam';

/** A filter on entities, which a list, a server and the local database can each apply. */
export abstract class Specification {
  abstract isSatisfiedBy(item: object): boolean;

  getParams(): SpecificationParam | null {
    return null;
  }

  getOperator(): Operator | null {
    return null;
  }
}
