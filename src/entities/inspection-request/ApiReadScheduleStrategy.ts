import { AndSpecification } from '~/data/core/specification/AndSpecification';
import { FieldSpecification } from '~/data/core/specification/FieldSpecification';
import { Operators } from '~/data/core/specification/Operators';
import type { PlainItem } from '~/data/core/entity/PlainItem';
import type { ReadOptions } from '~/data/core/ReadOptions';
import type { Specification } from '~/data/core/specification/Specification';
import { SpecificationBuilder } from '~/data/core/specification/SpecificationBuilder';
import { ApiReadStrategy } from '~/data/rest/ApiReadStrategy';
import { FILTER_TYPE } from './FILTER_TYPE';
import { ASSIGNEE_FIELDS } from './InspectionRequestQuery';

const isAssignee = ({ fieldName, operator }: FieldSpecification) =>
  ASSIGNEE_FIELDS.includes(fieldName) && operator === Operators.CONTAINS;

/** Until its copy is complete, a phone asks the server, with a query that was made for the phone's database. */
function toServerQuery(specification: Specification): Specification {
  const all = specification instanceof AndSpecification ? specification.getSpecifications() : [specification];
  const conditions = all.filter((each) => each instanceof FieldSpecification && each.fieldName);
  const assignees = (conditions as FieldSpecification[]).filter(isAssignee);
  if (conditions.length === all.length && !assignees.length) return specification;
  const builder = new SpecificationBuilder();
  for (const each of conditions as FieldSpecification[]) if (!isAssignee(each)) builder.addSpecification(each);
  const ids = new Set(assignees.map(({ value }) => value));
  if (ids.size) builder.field(FILTER_TYPE.ASSIGNED_TO).hasAnyOf([...ids]);
  return builder.asSpecification();
}

export class ApiReadScheduleStrategy extends ApiReadStrategy {
  override search(specification: Specification, options?: ReadOptions): Promise<PlainItem[]> {
    return super.search(toServerQuery(specification), options);
  }
}
