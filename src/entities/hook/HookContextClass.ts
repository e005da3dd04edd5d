import { describeContext } from '~/data/core/ContextDescription';
import { HookEvents } from '~/vocabulary/events/entities/HookEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { hasPlatformServer } from '../hasPlatformServer';
import { Hook } from './Hook';
import { HookQuery } from './HookQuery';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    hook: { controller: object; query: HookQuery };
  }
}

const events = { CREATE: HookEvents.onCreated, UPDATE: HookEvents.onUpdated, DELETE: HookEvents.onRemove };

export const HookContextClass = describeContext({
  name: ObjectType.HOOK,
  entity: Hook,
  endpoint: '/hooks',
  events,
  localEvents: events,
  writes: 'queue',
  hasPermission: hasPlatformServer,
  query: HookQuery,
});
