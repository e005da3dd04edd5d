import { isCancelled } from '~/server/rest/failures/isCancelled';
import { RequestUtils } from '~/server/rest/RequestUtils';

/**
 * For what a server may never tell, such as a history. The user's values must leave the phone without it, too. But while the connection is lost,
 * the comparison has to wait for it: values would be replaced that should stay.
 */
export function throwIfLost(failure: unknown): void {
  if (isCancelled(failure) || RequestUtils.isLostConnectionError(failure)) throw failure;
}
