import { FormInstanceEvents } from '~/vocabulary/events/entities/FormInstanceEvents';
import { InspectionRequestEvents } from '~/vocabulary/events/entities/InspectionRequestEvents';
import { ObjectType } from '~/vocabulary/ObjectType';

/** The events after which a view of these items is read again. */
export const eventsByType: Partial<Record<ObjectType, typeof FormInstanceEvents | typeof InspectionRequestEvents>> = {
  [ObjectType.FORM_INSTANCE]: FormInstanceEvents,
  [ObjectType.INSPECTION_REQUEST]: InspectionRequestEvents,
};
