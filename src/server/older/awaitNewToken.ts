import { awaitTokenRenewal } from '~/kernel/ports/awaitTokenRenewal';
import { readOutcome } from '~/server/rest/failures/readOutcome';
import { CurrentUser } from '~/server/session/CurrentUser';
import type { sameUser } from '~/server/session/sameUser';
import type { HttpAnswer } from './HttpResult';

/**
 * Call after `explainFailure`. `isSameUser` was made when the request was sent. Resolves to true if the same user now
 * has a new token, so that the request is worth repeating. Returns undefined if the failure was not a token error.
 */
export function awaitNewToken(
  { status, responseText }: HttpAnswer,
  token: string,
  isSameUser: ReturnType<typeof sameUser>,
): Promise<boolean> | undefined {
  const outcome = readOutcome({ status, data: responseText });
  if (outcome.isDone || !outcome.tokenError) return undefined;
  return awaitTokenRenewal(token).then(() => isSameUser() && token !== CurrentUser.getToken());
}
