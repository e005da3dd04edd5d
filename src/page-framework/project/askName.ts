import { Broadcast } from '~/kernel/base/Broadcast';
import { isRefusal } from '~/server/rest/failures/isRefusal';
import { isRequestFailure } from '~/server/rest/failures/isRequestFailure';
import { showFailure } from '~/server/rest/failures/showFailure';
import { sameUser } from '~/server/session/sameUser';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
import { PageInstanceStorage } from '../pages/PageInstanceStorage';
import { Route } from '../router/Route';

export interface NameRequest {
  /** Translation keys. */
  title: string;
  placeholder: string;
  /** The initial text of the field. Not escaped, because the field's text is saved as it is. */
  itemName?: string;
  withAutofocus?: boolean;
  callbackFunction: (name: string) => unknown;
  /** The popup was closed without a name. */
  onCancel?: () => unknown;
  /** The name that was refused. It stands in the field instead of `itemName`, and the popup asks before it is lost. */
  typedName?: string;
}

const getPopup = () => PageInstanceStorage.requirePage('new-item-name-popup');

/** Opens the name popup over the current page. */
export function askName(request: NameRequest): void {
  const popup = getPopup();
  popup.showPopup();
  popup.prepare({ withAutofocus: true, ...request });
}

/**
 * Like `askName`, for a name that goes to the server: `callbackFunction` rejects if it could not be saved. When the
 * server has refused it, the popup asks again with what was typed. After a lost answer it does not, because the item
 * may exist.
 */
export function askNameToSave(request: NameRequest): void {
  const place = Route.location();
  const save = async (typedName: string) => {
    // Sent again, an unchanged name would undo a colleague's rename.
    if (typedName === request.itemName) return;
    const isSameUser = sameUser();
    try {
      await request.callbackFunction(typedName);
    } catch (failure) {
      if (!isSameUser()) return;
      showFailure(failure);
      if (!isRequestFailure(failure) || !isRefusal(failure)) return;
      // The popup closes by a step back. That may come after the answer, and would close the next popup.
      if (getPopup().shown) await new Promise((resolve) => Broadcast.one(RouteEvents.changed, resolve));
      // Unless the user has gone on to another page.
      if (Route.location() === place) askNameToSave({ ...request, typedName });
    }
  };
  askName({ ...request, callbackFunction: save });
}
