import { isCancelled } from './isCancelled';
import { isRequestFailure } from './isRequestFailure';
import { RequestUtils } from '../RequestUtils';

/**
 * True when a failed write has certainly changed nothing. After a lost answer, a server error or a cancel it may have.
 */
export function isRefusal(failure: unknown): boolean {
  if (!isRequestFailure(failure)) return !isCancelled(failure);
  return !RequestUtils.isLostConnectionError(failure) && !RequestUtils.isServerErrorStatus(failure.status);
}
