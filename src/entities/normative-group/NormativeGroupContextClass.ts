/*
 * Describes normative groups to the data layer, with their endpoint and the event for each kind of
 * change.
 */
import { describeContext } from '~/data/core/ContextDescription';
import type { Query } from '~/data/core/specification/Query';
import { NormativeGroupEvents } from '~/vocabulary/events/entities/NormativeGroupEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { NormativeGroup } from './NormativeGroup';

/**
 * Merges into the shared interface for the type checker only, so queries under this name are typed
 * as returning NormativeGroup.
 */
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
