import { logFailure } from './logFailure';
import { RequestUtils } from '../RequestUtils';

/** For loads that the user has not asked for: logs every failure, but shows a notice only for a lost connection. */
export function showLostConnection(what: string, failure: unknown): void {
  logFailure(what, failure);
  RequestUtils.showRequestError(failure);
}
