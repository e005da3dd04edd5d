import { Specification } from './Specification';

export class AllSatisfiedSpecification extends Specification {
  isSatisfiedBy(): boolean {
    return true;
  }
}
