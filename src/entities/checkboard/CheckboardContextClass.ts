import { describeContext } from '~/data/core/ContextDescription';
import type { Query } from '~/data/core/specification/Query';
import { CheckboardEvents } from '~/vocabulary/events/entities/CheckboardEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { hasCheckboards } from '../hasCheckboards';
import { Checkboard } from './Checkboard';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    checkboard: { query: Query<Checkboard> };
  }
}

const { onCreated, onUpdated, onRemove } = CheckboardEvents;

export const CheckboardContextClass = describeContext({
  name: ObjectType.CHECKBOARD,
  entity: Checkboard,
  endpoint: '/checkboards',
  events: { CREATE: onCreated, UPDATE: onUpdated, DELETE: onRemove },
  cache: { update: [onCreated, onUpdated], remove: [onRemove] },
  hasPermission: hasCheckboards,
});
