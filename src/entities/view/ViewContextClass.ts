import { describeContext } from '~/data/core/ContextDescription';
import type { Query } from '~/data/core/specification/Query';
import { ViewEvents } from '~/vocabulary/events/entities/ViewEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { hasViews } from '../hasViews';
import { View } from './View';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    view: { controller: object; query: Query<View> };
  }
}

const { onCreated, onUpdated, onRemove } = ViewEvents;

export const ViewContextClass = describeContext({
  name: ObjectType.VIEW,
  entity: View,
  endpoint: '/views',
  events: { CREATE: onCreated, UPDATE: onUpdated, DELETE: onRemove },
  cache: { update: [onCreated, onUpdated], remove: [onRemove] },
  withOffline: false,
  hasPermission: hasViews,
});
