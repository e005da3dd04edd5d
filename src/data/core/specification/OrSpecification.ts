import { AbstractSpecificationContainer } from './AbstractSpecificationContainer';
import type { Item } from './Operators';

/** Works in memory only: servers and the local database don't see it. */
export class OrSpecification extends AbstractSpecificationContainer {
  toTest(): (item: Item) => boolean {
    const tests = this.specifications.map((specification) => specification.toTest());
    return (item) => {
      for (const test of tests) if (test(item)) return true;
      return false;
    };
  }
}
