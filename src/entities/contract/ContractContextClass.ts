import { describeContext, usualEvents } from '~/data/core/ContextDescription';
import { ContractsEvents } from '~/vocabulary/events/entities/ContractsEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { Contract } from './Contract';
import { ContractQuery } from './ContractQuery';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    contract: { query: ContractQuery };
  }
}

export const ContractContextClass = describeContext({
  name: ObjectType.CONTRACT,
  entity: Contract,
  events: usualEvents(ContractsEvents.onUpdated, ContractsEvents.onDeleted),
  endpoint: '/1c/contract',
  query: ContractQuery,
});
