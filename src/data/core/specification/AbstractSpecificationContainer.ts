import type { Specification } from './Specification';
import { SpecificationContainer } from './SpecificationContainer';

export abstract class AbstractSpecificationContainer extends SpecificationContainer {
  readonly specifications: Specification[] = [];

  add(specification: Specification): this {
    this.specifications.push(specification);
    return this;
  }

  getSpecifications(): Specification[] {
    return this.specifications;
  }
}
