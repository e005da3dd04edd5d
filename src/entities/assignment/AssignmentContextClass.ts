import { describeContext, usualEvents } from '~/data/core/ContextDescription';
import type { Query } from '~/data/core/Query';
import { AssignmentEvents } from '~/vocabulary/events/AssignmentEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { Assignment } from './Assignment';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    assignment: { query: Query<Assignment> };
  }
}

export const AssignmentContextClass = describeContext({
  name: ObjectType.ASSIGNMENT,
  entity: Assignment,
  events: usualEvents(AssignmentEvents.onUpdated, AssignmentEvents.onDeleted),
});
