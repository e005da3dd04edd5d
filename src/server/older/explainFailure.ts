import { Broadcast } from '~/kernel/base/Broadcast';
import { readOutcome } from '~/server/rest/readOutcome';
import { RequestEvents } from '~/vocabulary/events/RequestEvents';
import type { HttpAnswer } from './HttpResult';

/**
 * Why a request to the newer interface has failed that went past the REST client: a text or a key for the user, if there is
 * one. A token that has run out is reported, so that the next attempt has a new one.
 */
export function explainFailure({ status, responseText }: HttpAnswer, token?: string): string | undefined {
  if (!status) return 'system.checkServConn';
  const outcome = readOutcome({ status, data: responseText });
  if (outcome.isDone) return undefined;
  if (outcome.tokenError) Broadcast.trig(RequestEvents.tokenError, outcome.tokenError, token);
  return outcome.failure?.message || undefined;
}
