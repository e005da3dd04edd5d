import { CommonLogger } from '~/kernel/base/CommonLogger';
import { isCancelled } from './isCancelled';
import { isRequestFailure } from './isRequestFailure';

/** Logs a failure that the user is not told about. A cancelled request is not logged. */
export function logFailure(what: string, failure: unknown): void {
  if (isCancelled(failure)) return;
  if (!isRequestFailure(failure)) return CommonLogger.error(what, failure);
  // Not the whole body: the server may echo what was sent, such as a password.
  const { status, code, message } = failure;
  CommonLogger.error(what, JSON.stringify({ status, code, message }));
}
