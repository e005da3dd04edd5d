import { Specification } from './Specification';

/** A specification made of others. */
export abstract class SpecificationContainer extends Specification {}
