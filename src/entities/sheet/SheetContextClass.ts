import { describeContext, usualEvents } from '~/data/core/ContextDescription';
import type { Query } from '~/data/core/specification/Query';
import { SheetEvents } from '~/vocabulary/events/entities/SheetEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { Sheet } from './Sheet';
import { SheetController } from './SheetController';
import { SheetService } from './SheetService';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    sheet: { controller: SheetController; query: Query<Sheet> };
  }
}

export const SheetContextClass = describeContext({
  name: ObjectType.SHEET,
  entity: Sheet,
  events: usualEvents(SheetEvents.onUpdated, SheetEvents.onDeleted),
  writes: 'queue',
  cache: true,
  service: SheetService,
  controller: SheetController,
});
