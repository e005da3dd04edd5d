import { AbstractSpecificationContainer } from './AbstractSpecificationContainer';

export class AndSpecification extends AbstractSpecificationContainer {
  isSatisfiedBy(item: object): boolean {
    return this.specifications.every((specification) => specification.isSatisfiedBy(item));
  }
}
