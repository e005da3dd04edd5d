import { AppConfig } from '~/kernel/config/AppConfig';
import { ParentRelations } from '~/kernel/values/objects/ParentRelations';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { ObjectType } from '~/vocabulary/ObjectType';

const canHold = (holder: string, type: ObjectType) => ParentRelations.getChildrenTypes(holder).includes(type);

/**
 * Whether items of this type below `top` may lie in schedules. The server gives schedules only with all other data, so
 * such items cannot be found by the places of their parents.
 */
export const mayLieInSchedules = (type: ObjectType, top: string): boolean =>
  Boolean(AppConfig.features.msproject) &&
  canHold(PathUtils.getLastPathChunk(top).type ?? '', ObjectType.MSP_TASK) &&
  canHold(ObjectType.MSP_TASK, type);
