import type { AbstractApplicationService } from '~/data/core/AbstractApplicationService';
import { describeContext } from '~/data/core/ContextDescription';
import { ForgeDocumentEvents } from '~/vocabulary/events/entities/ForgeDocumentEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { hasPlatformServer } from '../hasPlatformServer';
import { ForgeDocument } from './ForgeDocument';
import { ForgeDocumentApiService } from './ForgeDocumentApiService';
import { ForgeDocumentQuery } from './ForgeDocumentQuery';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    forgeDocument: { controller: AbstractApplicationService<ForgeDocument>; query: ForgeDocumentQuery };
  }
}

const { onCreated, onUpdated, onRemove } = ForgeDocumentEvents;

export const ForgeDocumentContextClass = describeContext({
  name: ObjectType.FORGE_DOCUMENT,
  entity: ForgeDocument,
  endpoint: '/forge-documents',
  events: { CREATE: onCreated, UPDATE: onUpdated, DELETE: onRemove },
  cache: { update: [onCreated, onUpdated], remove: [onRemove] },
  withOffline: false,
  hasPermission: hasPlatformServer,
  api: ForgeDocumentApiService,
  query: ForgeDocumentQuery,
});
