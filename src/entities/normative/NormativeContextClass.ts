/*
 * Describes normatives to the data layer and gives them a query class of their own. The merged
 * interface has to name the same class as `query` below, or callers would see the wrong methods.
 */
import { describeContext } from '~/data/core/ContextDescription';
import { NormativeEvents } from '~/vocabulary/events/entities/NormativeEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { Normative } from './Normative';
import { NormativeQuery } from './NormativeQuery';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    normative: { query: NormativeQuery };
  }
}

const { onCreated, onUpdated, onDeleted } = NormativeEvents;

export const NormativeContextClass = describeContext({
  name: ObjectType.NORMATIVE,
  entity: Normative,
  events: { CREATE: onCreated, UPDATE: onUpdated, DELETE: onDeleted },
  query: NormativeQuery,
});
