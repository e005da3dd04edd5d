/*
 * Describes organisations to the data layer: cached, archivable, and with a query class that also
 * finds the main organisation. Only updates and deletions are named here, and usualEvents builds
 * the map of events from these two.
 */
import { describeContext, usualEvents } from '~/data/core/ContextDescription';
import { OrganizationEvents } from '~/vocabulary/events/entities/OrganizationEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { Organization } from './Organization';
import { OrganizationQuery } from './OrganizationQuery';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    organization: { query: OrganizationQuery };
  }
}

export const OrganizationContextClass = describeContext({
  name: ObjectType.ORGANIZATION,
  entity: Organization,
  events: usualEvents(OrganizationEvents.onUpdated, OrganizationEvents.onDeleted),
  cache: true,
  isArchiveable: true,
  query: OrganizationQuery,
});
