import { awaitSessionCare } from '~/kernel/ports/awaitSessionCare';
import { readOutcome } from '~/server/rest/readOutcome';
import { CurrentUser } from '~/server/session/CurrentUser';
import type { HttpAnswer } from './HttpResult';

/**
 * After `explainFailure` has reported a token: whether its user has got a new one, with which the request is worth repeating.
 * Nothing where the token was not to blame.
 */
export function awaitNewToken({ status, responseText }: HttpAnswer, token: string): Promise<boolean> | undefined {
  const outcome = readOutcome({ status, data: responseText });
  if (outcome.isDone || !outcome.tokenError) return undefined;
  const userId = CurrentUser.getUserId();
  return awaitSessionCare(token).then(() => CurrentUser.itsMe(userId) && token !== CurrentUser.getToken());
}
