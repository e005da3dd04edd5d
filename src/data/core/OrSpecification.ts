import { AbstractSpecificationContainer } from './AbstractSpecificationContainer';

/** Works in memory only: servers and the local database don't see it. */
export class OrSpecification extends AbstractSpecificationContainer {
  isSatisfiedBy(item: object): boolean {
    for (const specification of this.specifications) if (specification.isSatisfiedBy(item)) return true;
    return false;
  }
}
