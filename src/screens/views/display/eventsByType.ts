import { FormInstanceEvents } from '~/vocabulary/events/FormInstanceEvents';
import { InspectionRequestEvents } from '~/vocabulary/events/InspectionRequestEvents';
import { ObjectType } from '~/vocabulary/ObjectType';

/** The events after which a view of these items is read again. */
export const eventsByType: Partial<Record<ObjectType, typeof FormInstanceEvents | typeof InspectionRequestEvents>> = {
  [ObjectType.FORM_INSTANCE]: FormInstanceEvents,
  [ObjectType.INSPECTION_REQUEST]: InspectionRequestEvents,
};
