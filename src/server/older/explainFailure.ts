import { Broadcast } from '~/kernel/base/Broadcast';
import { readOutcome } from '~/server/rest/failures/readOutcome';
import { RequestEvents } from '~/vocabulary/events/RequestEvents';
import type { HttpAnswer } from './HttpResult';

/**
 * For a request to the newer API that bypassed `RestService`: returns the text or translation key of its failure, if
 * there is one. Raises `tokenError` for a refused token, so that it is renewed for the next attempt.
 */
export function explainFailure({ status, responseText }: HttpAnswer, token?: string): string | undefined {
  if (!status) return 'system.checkServConn';
  const outcome = readOutcome({ status, data: responseText });
  if (outcome.isDone) return undefined;
  if (outcome.tokenError) Broadcast.trig(RequestEvents.tokenError, outcome.tokenError, token);
  return outcome.failure?.message || undefined;
}
