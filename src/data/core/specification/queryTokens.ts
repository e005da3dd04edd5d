import { FieldSpecification } from './FieldSpecification';
import { type Operator, Operators } from './Operators';

const makeToken = (operator: Operator) => () => new FieldSpecification('', operator, '');

/**
 * These join the conditions of a local database query: "and" between two, "or" inside a group. They are for the phone
 * alone, since no item in memory satisfies them.
 */
export const EmptyAndSpecification = makeToken(Operators.AND);
export const EmptyOrSpecification = makeToken(Operators.OR);
export const BeginGroupSpecification = makeToken(Operators.BEGIN_GROUP);
export const EndGroupSpecification = makeToken(Operators.END_GROUP);
