import { describeContext, usualEvents } from '~/data/core/ContextDescription';
import type { Query } from '~/data/core/specification/Query';
import { RelationEvents } from '~/vocabulary/events/entities/RelationEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { SheetRelation } from './SheetRelation';
import { SheetRelationController } from './SheetRelationController';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    sheetRelation: { controller: SheetRelationController; query: Query<SheetRelation> };
  }
}

export const SheetRelationContextClass = describeContext({
  name: ObjectType.SHEET_RELATION,
  entity: SheetRelation,
  events: usualEvents(RelationEvents.onUpdated, RelationEvents.onDeleted),
  endpoint: '/sheet-relation',
  cache: true,
  controller: SheetRelationController,
});
