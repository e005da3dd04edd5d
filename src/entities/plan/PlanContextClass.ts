import { describeContext, usualEvents } from '~/data/core/ContextDescription';
import type { Query } from '~/data/core/specification/Query';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { Plan } from './Plan';
import { PlanApiService } from './PlanApiService';
import { PlanController } from './PlanController';
import { PlanService } from './PlanService';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    plan: { controller: PlanController; query: Query<Plan> };
  }
}

const { onPlanUpdated, onPlanBulkUpdated, beforeRemove } = ProjectEntriesEvents;

export const PlanContextClass = describeContext({
  name: ObjectType.PLAN,
  entity: Plan,
  events: {
    ...usualEvents(onPlanUpdated, beforeRemove),
    MOVE: onPlanUpdated,
    CONVERSION_FINISH: onPlanUpdated,
    CLONE: onPlanUpdated,
    BULK_UPDATE: onPlanBulkUpdated,
  },
  localEvents: { CREATE: onPlanUpdated, UPDATE: onPlanUpdated, DELETE: beforeRemove },
  writes: 'queue',
  cache: true,
  api: PlanApiService,
  service: PlanService,
  controller: PlanController,
});
