import { AbstractSpecificationContainer } from './AbstractSpecificationContainer';
import type { Item } from './Operators';

export class AndSpecification extends AbstractSpecificationContainer {
  toTest(): (item: Item) => boolean {
    const tests = this.specifications.map((specification) => specification.toTest());
    return (item) => {
      for (const test of tests) if (!test(item)) return false;
      return true;
    };
  }
}
