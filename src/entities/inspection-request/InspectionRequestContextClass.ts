import { describeContext } from '~/data/core/ContextDescription';
import { InspectionRequestEvents } from '~/vocabulary/events/entities/InspectionRequestEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { hasSchedule } from '../hasSchedule';
import { ApiReadScheduleStrategy } from './ApiReadScheduleStrategy';
import { InspectionRequest } from './InspectionRequest';
import { InspectionRequestApiService } from './InspectionRequestApiService';
import { InspectionRequestController } from './InspectionRequestController';
import { InspectionRequestQuery } from './InspectionRequestQuery';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    inspectionRequest: { controller: InspectionRequestController; query: InspectionRequestQuery };
  }
}

const { onCreated, onUpdated, onRemove } = InspectionRequestEvents;
const events = { CREATE: onCreated, UPDATE: onUpdated, DELETE: onRemove };

export const InspectionRequestContextClass = describeContext({
  name: ObjectType.INSPECTION_REQUEST,
  entity: InspectionRequest,
  endpoint: '/inspection-schedule-requests',
  events,
  localEvents: events,
  writes: 'queue',
  cache: { update: [onCreated, onUpdated], remove: [onRemove] },
  hasPermission: hasSchedule,
  searchesServerFirst: true,
  api: InspectionRequestApiService,
  reader: ApiReadScheduleStrategy,
  query: InspectionRequestQuery,
  controller: InspectionRequestController,
});
