import { AbstractSpecificationContainer } from './AbstractSpecificationContainer';

export class AndSpecification extends AbstractSpecificationContainer {
  isSatisfiedBy(item: object): boolean {
    for (const specification of this.specifications) if (!specification.isSatisfiedBy(item)) return false;
    return true;
  }
}
