import { Broadcast } from '~/kernel/base/Broadcast';
import type { Suspend } from '~/kernel/base/Suspend';
import { awaitTokenRenewal } from '~/kernel/ports/awaitTokenRenewal';
import { RequestEvents } from '~/vocabulary/events/RequestEvents';
import { TOKEN_RAN_OUT } from '../rest/codes/TOKEN_RAN_OUT';
import { CurrentUser } from '../session/CurrentUser';
import type { HttpResult } from './HttpResult';

/**
 * Sends a request to the older server, and once more if it was refused because the user's token had run out. Rejects
 * with the `HttpResult` of the failure.
 */
export async function sendWithNewToken<Response>(
  send: () => Suspend,
  isRepeated = false,
): Promise<HttpResult<Response>> {
  const token = CurrentUser.getToken();
  const userId = CurrentUser.getUserId();
  try {
    return await new Promise<HttpResult<Response>>((resolve, reject) => void send().success(resolve).error(reject));
  } catch (failure) {
    const { code } = failure as HttpResult;
    if (isRepeated || Number(code) !== TOKEN_RAN_OUT) throw failure;
    Broadcast.trig(RequestEvents.tokenError, { code: TOKEN_RAN_OUT }, token);
    await awaitTokenRenewal(token);
    if (!CurrentUser.itsMe(userId) || token === CurrentUser.getToken()) throw failure;
    return sendWithNewToken(send, true);
  }
}
