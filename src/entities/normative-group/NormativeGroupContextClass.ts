import { describeContext } from '~/data/core/ContextDescription';
import type { Query } from '~/data/core/Query';
import { NormativeGroupEvents } from '~/vocabulary/events/NormativeGroupEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { NormativeGroup } from './NormativeGroup';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    normative_group: { query: Query<NormativeGroup> };
  }
}

const { onCreated, onUpdated, onDeleted } = NormativeGroupEvents;

export const NormativeGroupContextClass = describeContext({
  name: ObjectType.NORMATIVE_GROUP,
  entity: NormativeGroup,
  events: { CREATE: onCreated, UPDATE: onUpdated, DELETE: onDeleted },
  endpoint: '/normative/group',
});
