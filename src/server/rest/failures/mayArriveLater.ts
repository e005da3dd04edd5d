import { RequestUtils } from '../RequestUtils';
import { isFromProxy } from './isFromProxy';
import { isRefusal } from './isRefusal';
import { isRequestFailure } from './isRequestFailure';

const isBusy = (failure: unknown) => isRequestFailure(failure) && RequestUtils.isBusyStatus(failure.status);

/** Whether a failed write is worth another try: the server may have been busy or away, or the session over. */
export const mayArriveLater = (failure: unknown): boolean =>
  !isRefusal(failure) || isFromProxy(failure) || isBusy(failure);
