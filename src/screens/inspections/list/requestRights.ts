import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import { logFailure } from '~/server/rest/failures/logFailure';
import type { InspectionRequestAggregate } from '~/entities/inspection-request/InspectionRequestAggregate';

/** Asked when the menu of a card opens: a list with hundreds of cards would run hooks for all of them. */
export const requestRights = {
  /** Also true after a failure of the hook, since saving asks the hooks again. */
  canChangeStatus(request: InspectionRequestAggregate): boolean {
    try {
      const changed = request.viewUpdate?.({ item: request.toDTO(), user: request.user });
      return !isPlainObject(changed) || ((changed.canChangeStatus as boolean | null | undefined) ?? true);
    } catch (failure) {
      logFailure('the hook "viewUpdate" has failed', failure);
      return true;
    }
  },

  canDelete(request: InspectionRequestAggregate): boolean {
    try {
      return request.canDelete();
    } catch (failure) {
      logFailure('the hook "canDelete" has failed', failure);
      return false;
    }
  },
};
