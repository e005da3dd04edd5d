import type { RequestFailure } from './RequestFailure';
import { RequestUtils } from './RequestUtils';

/** Tells the user that his request has failed, also when the server has not said why. A cancelled one has no failure. */
export function showFailure(failure: unknown): void {
  if (failure) RequestUtils.showRequestError(failure, (failure as RequestFailure).message || 'system.errorHttpParse');
}
