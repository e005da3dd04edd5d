import type { AbstractSpecificationContainer } from './AbstractSpecificationContainer';
import { AllSatisfiedSpecification } from './AllSatisfiedSpecification';
import { AndSpecification } from './AndSpecification';
import { OrSpecification } from './OrSpecification';
import type { Specification } from './Specification';
import { SpecificationClause } from './SpecificationClause';

/** `new SpecificationBuilder().field('state').equals('opened').field('title').contains('wall').asSpecification()` */
export class SpecificationBuilder {
  readonly specifications: Specification[] = [];

  field(name: string): SpecificationClause {
    return new SpecificationClause(this, name);
  }

  addSpecification(specification: Specification): this {
    this.specifications.push(specification);
    return this;
  }

  asSpecification(): Specification {
    return this.join(AndSpecification);
  }

  asOrSpecification(): Specification {
    return this.join(OrSpecification);
  }

  private join(Container: new () => AbstractSpecificationContainer): Specification {
    const [first, ...others] = this.specifications;
    if (!first) return new AllSatisfiedSpecification();
    if (!others.length) return first;
    const container = new Container();
    for (const specification of this.specifications) container.add(specification);
    return container;
  }
}
