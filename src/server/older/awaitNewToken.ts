import { awaitTokenRenewal } from '~/kernel/ports/awaitTokenRenewal';
import { readOutcome } from '~/server/rest/failures/readOutcome';
import { CurrentUser } from '~/server/session/CurrentUser';
import type { HttpAnswer } from './HttpResult';

/**
 * Call after `explainFailure`. Resolves to true if the same user now has a new token, so that the request is worth
 * repeating. Returns undefined if the failure was not a token error.
 */
export function awaitNewToken({ status, responseText }: HttpAnswer, token: string): Promise<boolean> | undefined {
  const outcome = readOutcome({ status, data: responseText });
  if (outcome.isDone || !outcome.tokenError) return undefined;
  const userId = CurrentUser.getUserId();
  return awaitTokenRenewal(token).then(() => CurrentUser.itsMe(userId) && token !== CurrentUser.getToken());
}
