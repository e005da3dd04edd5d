import { describeContext } from '~/data/core/ContextDescription';
import type { Query } from '~/data/core/specification/Query';
import { ObjectType } from '~/vocabulary/ObjectType';
import { hasSchedule } from '../hasSchedule';
import { InspectionRequestType } from './InspectionRequestType';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    inspectionRequestType: { controller: object; query: Query<InspectionRequestType> };
  }
}

export const InspectionRequestTypeContextClass = describeContext({
  name: ObjectType.INSPECTION_REQUEST_TYPE,
  entity: InspectionRequestType,
  endpoint: '/inspection-schedule-request-types',
  events: {},
  writes: 'queue',
  hasPermission: hasSchedule,
});
