import { describeContext } from '~/data/core/ContextDescription';
import type { Query } from '~/data/core/Query';
import { NormativeEvents } from '~/vocabulary/events/NormativeEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { Normative } from './Normative';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    normative: { query: Query<Normative> };
  }
}

const { onCreated, onUpdated, onDeleted } = NormativeEvents;

export const NormativeContextClass = describeContext({
  name: ObjectType.NORMATIVE,
  entity: Normative,
  events: { CREATE: onCreated, UPDATE: onUpdated, DELETE: onDeleted },
});
