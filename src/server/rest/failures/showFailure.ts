import type { NoticeOptions } from '~/kernel/ports/notify';
import { isCancelled } from './isCancelled';
import { isRequestFailure } from './isRequestFailure';
import { logFailure } from './logFailure';
import { RequestUtils } from '../RequestUtils';

const messageOf = (failure: unknown) =>
  isRequestFailure(failure) || failure instanceof Error ? failure.message : undefined;

/**
 * Logs a failure and shows one notice: the lost connection or the full device, else `message` (a text or a key), else
 * the failure's own message, else a general one. Does nothing for a cancelled request.
 */
export function showFailure(failure: unknown, message?: string, options?: NoticeOptions): void {
  if (isCancelled(failure)) return;
  logFailure(message || 'an action failed', failure);
  RequestUtils.showRequestError(failure, message || messageOf(failure) || 'system.errorHttpParse', options);
}
