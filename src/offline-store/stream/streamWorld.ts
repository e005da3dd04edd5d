import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { Http, type HttpClass } from '~/server/older/Http';
import { CurrentUser, type CurrentUserClass } from '~/server/session/CurrentUser';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { ServerApiRevision, type ServerApiRevisionClass } from './ServerApiRevision';

/** The dependencies of the stream and its transports, which tests replace. */
export interface StreamWorld {
  bus: EventBus;
  user: Pick<CurrentUserClass, 'getUserId' | 'getToken' | 'isLoggedIn'>;
  isOnline(): boolean;
  http: Pick<HttpClass, 'post'>;
  revision: Pick<ServerApiRevisionClass, 'isCorrect'>;
  /** Missing where the web view knows no sockets. */
  Socket?: typeof WebSocket;
}

export const streamWorld: StreamWorld = {
  bus: Broadcast,
  user: CurrentUser,
  isOnline: OnlineCheck.isOnline,
  http: Http,
  revision: ServerApiRevision,
  Socket: globalThis.WebSocket,
};
