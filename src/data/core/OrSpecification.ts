import { AbstractSpecificationContainer } from './AbstractSpecificationContainer';

/** Works in memory only: servers and the local database don't see it. */
export class OrSpecification extends AbstractSpecificationContainer {
  isSatisfiedBy(item: object): boolean {
    return this.specifications.some((specification) => specification.isSatisfiedBy(item));
  }
}
