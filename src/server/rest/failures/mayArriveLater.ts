import { NoRoomException } from '~/kernel/base/NoRoomException';
import { RequestUtils } from '../RequestUtils';
import { isFromProxy } from './isFromProxy';
import { isRefusal } from './isRefusal';
import { isRequestFailure } from './isRequestFailure';

const isBusy = (failure: unknown) => isRequestFailure(failure) && RequestUtils.isBusyStatus(failure.status);

/**
 * Whether a failed write is worth another try: the server may have been busy or away, the device full, or the session
 * over.
 */
export const mayArriveLater = (failure: unknown): boolean =>
  !isRefusal(failure) || isFromProxy(failure) || isBusy(failure) || failure instanceof NoRoomException;
