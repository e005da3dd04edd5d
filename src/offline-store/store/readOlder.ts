import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import type { Suspend } from '~/kernel/base/Suspend';
import { AppConfig } from '~/kernel/config/AppConfig';
import { AuthorizedHttp } from '~/server/older/AuthorizedHttp';
import type { SendOptions } from '~/server/older/Http';
import type { HttpResult } from '~/server/older/HttpResult';
import { sendWithNewToken } from '~/server/older/sendWithNewToken';
import { CurrentUser } from '~/server/session/CurrentUser';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';

/** A phone that is unlocked, or changes its cell, needs some seconds. */
const SHORT_GAP_MS = 15_000;

const send = (path: string, options?: SendOptions): Suspend =>
  AuthorizedHttp.get(AppConfig.server.serviceUrl + path, options);

/** Reads from the older endpoints of the main server. Rejects with the failed response. */
export function readOlder<T>(path: string, options?: SendOptions): Promise<T | null> {
  return new Promise((resolve, reject) => {
    send(path, options)
      .done(({ response }: HttpResult<T>) => resolve(response))
      .fail((result: HttpResult) => reject(result));
  });
}

/**
 * Like `readOlder`, for a request with a long timeout. After the connection has gone silent its answer may never come,
 * so the request is sent again when the server can be reached. A token that has run out is renewed first.
 */
export function readOverGaps<T>(
  path: string,
  options?: SendOptions,
  bus: EventBus = Broadcast,
  longestGapMs = Infinity,
): Promise<T | null> {
  const userId = CurrentUser.getUserId();
  let silentSince: number | undefined;
  let request: Suspend;
  return new Promise<T | null>((resolve, reject) => {
    const ask = () => {
      silentSince = undefined;
      const begin = () => (request = send(path, options).progress(() => void (silentSince = undefined)));
      sendWithNewToken<T>(begin).then(
        ({ response }) => end(() => resolve(response)),
        (result: HttpResult) => end(() => reject(result)),
      );
    };
    const onCheck = () => {
      if (!OnlineCheck.isOnline()) silentSince ??= Date.now();
      if (silentSince === undefined || Date.now() - silentSince < longestGapMs) return;
      request.abort();
      end(() => reject({ error: true }));
    };
    const onOnline = () => {
      if (silentSince === undefined || CurrentUser.getUserId() !== userId) return;
      request.abort();
      ask();
    };
    const end = (settle: () => void) => {
      bus.off(OnlineCheckEvents.checked, onCheck).off(OnlineCheckEvents.online, onOnline);
      settle();
    };
    bus.on(OnlineCheckEvents.checked, onCheck).on(OnlineCheckEvents.online, onOnline);
    ask();
  });
}

/** Rejects if the connection stays away, for callers that have former data to go on with. */
export const readWhileOnline = <T>(path: string, options?: SendOptions, bus?: EventBus): Promise<T | null> =>
  readOverGaps(path, options, bus, SHORT_GAP_MS);
