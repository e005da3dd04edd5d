import { Specification } from './Specification';

export class AllSatisfiedSpecification extends Specification {
  toTest(): () => boolean {
    return () => true;
  }
}
