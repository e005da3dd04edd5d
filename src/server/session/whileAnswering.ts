import { Broadcast } from '~/kernel/base/Broadcast';
import { onEvents } from '~/kernel/base/onEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { RequestEvents } from '~/vocabulary/events/RequestEvents';
import { NO_CONNECTION_CODE } from '../rest/failures/RequestFailure';
import { OnlineCheck } from './OnlineCheck';

/** Most answers come sooner. After this time, the connection is checked. */
const DOUBT_MS = 3000;

/**
 * For a read that has something to fall back on: rejects as soon as the server is found not to answer. Over a weak
 * signal, the request itself would take a minute to fail. After a failed check it rejects at once, or with
 * `awaitsCheck` when the next one has failed, too.
 */
export async function whileAnswering<T>(ask: () => Promise<T>, awaitsCheck = false): Promise<T> {
  const failure = { code: NO_CONNECTION_CODE };
  if (!awaitsCheck && OnlineCheck.isSilent()) throw failure;
  const timer = setTimeout(() => Broadcast.trig(RequestEvents.noAnswer), DOUBT_MS);
  let stop = () => {};
  const silence = new Promise<never>((_, reject) => {
    stop = onEvents(OnlineCheckEvents.checked, () => OnlineCheck.isSilent() && reject(failure));
  });
  try {
    return await Promise.race([ask(), silence]);
  } finally {
    clearTimeout(timer);
    stop();
  }
}
