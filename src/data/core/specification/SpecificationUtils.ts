import { AllSatisfiedSpecification } from './AllSatisfiedSpecification';
import { AndSpecification } from './AndSpecification';
import { EmptyFieldSpecification } from './EmptyFieldSpecification';
import { FieldSpecification } from './FieldSpecification';
import { Operators } from './Operators';
import type { Specification } from './Specification';
import { SpecificationBuilder } from './SpecificationBuilder';
import type { SpecificationParam } from './SpecificationParam';

function extractParamsFromSpecification(specification: Specification): SpecificationParam[] {
  if (specification instanceof AndSpecification) {
    return specification.getSpecifications().flatMap(extractParamsFromSpecification);
  }
  const params = specification.getParams();
  return params ? [params] : [];
}

export const SpecificationUtils = {
  getSatisfiedItems: <T extends object>(specification: Specification, items?: readonly T[] | null): T[] =>
    items?.filter(specification.toTest() as (item: T) => boolean) ?? [],

  /** The direct children of the entity with that path. */
  findByAncestry: (path: string): Specification => new FieldSpecification('ancestry', Operators.EQ, path),

  findById: (id: string): Specification => new FieldSpecification('id', Operators.EQ, id),

  findAll: (): Specification => new AllSatisfiedSpecification(),

  findNotArchived: (): Specification => new EmptyFieldSpecification('archivedDate'),

  /** Some of the fields contains the text, in either case. Works in memory only. */
  createObjectSearchSpecification(fields: readonly string[], text: string): Specification {
    const builder = new SpecificationBuilder();
    for (const field of fields) builder.field(field).regExp(text);
    return builder.asOrSpecification();
  },

  /** The conditions that can be sent to a server or the local database, in order. Alternatives (`or`) are left out. */
  extractParamsFromSpecification,

  /**
   * True when no item can satisfy the specification: it asks for one of no values. A server would take the empty
   * parameter for no condition at all, so such a read is answered without a request.
   */
  isUnsatisfiable: (specification: Specification): boolean =>
    extractParamsFromSpecification(specification).some(
      ({ operator, value }) => operator === Operators.ANY_OF.type && Array.isArray(value) && !value.length,
    ),
};
