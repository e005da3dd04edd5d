import { describeContext, usualEvents } from '~/data/core/ContextDescription';
import { AssignmentEvents } from '~/vocabulary/events/entities/AssignmentEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { Assignment } from './Assignment';
import { AssignmentQuery } from './AssignmentQuery';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    assignment: { query: AssignmentQuery };
  }
}

export const AssignmentContextClass = describeContext({
  name: ObjectType.ASSIGNMENT,
  entity: Assignment,
  query: AssignmentQuery,
  events: usualEvents(AssignmentEvents.onUpdated, AssignmentEvents.onDeleted),
});
