import { RequestUtils } from '../RequestUtils';
import { isCancelled } from './isCancelled';
import { isFromProxy } from './isFromProxy';
import { isRequestFailure } from './isRequestFailure';

/**
 * True when a phone must not read its copy after a failed read. A refusal is an answer, and a cancelled request belongs
 * to a session that has ended.
 */
export const isFinal = (failure: unknown): boolean =>
  isCancelled(failure) ||
  (isRequestFailure(failure) && RequestUtils.isForbiddenStatus(failure.status) && !isFromProxy(failure));
