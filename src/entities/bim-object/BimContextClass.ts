import { describeContext } from '~/data/core/ContextDescription';
import type { Query } from '~/data/core/specification/Query';
import { BimObjectEvents } from '~/vocabulary/events/entities/BimObjectEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { BimController } from './BimController';
import { BimObject } from './BimObject';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    bimObject: { controller: BimController; query: Query<BimObject> };
  }
}

const { onUpdated, onDeleted } = BimObjectEvents;

export const BimContextClass = describeContext({
  name: ObjectType.BIM_OBJECT,
  entity: BimObject,
  events: { CREATE: onUpdated, UPDATE: onUpdated, DELETE: onDeleted },
  endpoint: '/bim',
  withOffline: false,
  controller: BimController,
});
