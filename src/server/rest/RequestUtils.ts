import { CommonLogger } from '~/kernel/base/CommonLogger';
import { NoRoomException } from '~/kernel/base/NoRoomException';
import { type NoticeOptions, notify } from '~/kernel/ports/notify';
import { decodeEscapes } from '~/kernel/text/decodeEscapes';
import { CurrentUser } from '~/server/session/CurrentUser';
import type { TokenError } from '~/vocabulary/events/RequestEvents';
import { SortOrder } from '~/vocabulary/SortOrder';
import { AppInstanceId } from './AppInstanceId';
import { createPatch } from './createPatch';
import { isRequestFailure } from './failures/isRequestFailure';
import { MAY_BE_CREATED, NO_CONNECTION_CODE, type RequestFailure } from './failures/RequestFailure';

export interface SortEntry {
  /** Defaults to "id". */
  field?: string;
  order?: SortOrder;
}

const sortOrderMap = { [SortOrder.ASCENDING]: 'abc', [SortOrder.DESCENDING]: 'cba' };

const UNAUTHORIZED = 401;
const FORBIDDEN = 403;
const SERVER_ERROR = 500;
/** A proxy asks for a pause, as when a phone sends the work of a week, or the server behind it is down. */
const BUSY: readonly unknown[] = [408, 425, 429, 502, 503, 504];

export const RequestUtils = {
  /** The session headers, which every request of both request layers carries. */
  getHeaders(): Record<string, string> {
    const token = CurrentUser.getToken();
    return { ...(token && { 'x-auth-token': token }), 'x-app-instance-id': AppInstanceId };
  },

  isUnauthorizedStatus: (status: unknown): boolean => status === UNAUTHORIZED,
  isForbiddenStatus: (status: unknown): boolean => status === FORBIDDEN,
  isBusyStatus: (status: unknown): boolean => BUSY.includes(status),
  isServerErrorStatus: (status: unknown): boolean => typeof status === 'number' && status >= SERVER_ERROR,

  isTokenError: ({ status }: RequestFailure): boolean =>
    RequestUtils.isUnauthorizedStatus(status) || RequestUtils.isForbiddenStatus(status),

  /** Parses the error that the server wrote as JSON into `message`. Returns undefined if there is none. */
  getTokenError({ message }: RequestFailure): TokenError | undefined {
    if (typeof message !== 'string') return undefined;
    try {
      return JSON.parse(message);
    } catch {
      CommonLogger.error('error parse message', message);
      return undefined;
    }
  },

  createPatch,

  isLostConnectionError: (failure: unknown): boolean =>
    isRequestFailure(failure) && failure.code === NO_CONNECTION_CODE,

  /**
   * Shows the lost connection or the full device, else the message (a text or a key), else nothing. Screens call
   * `showFailure` instead.
   */
  showRequestError(failure: unknown, message?: string, options?: NoticeOptions): void {
    const mayBeCreated = isRequestFailure(failure) && failure.message === MAY_BE_CREATED;
    const lostConnection = RequestUtils.isLostConnectionError(failure) && 'system.checkServConn';
    const noRoom = failure instanceof NoRoomException && failure.message;
    const shown = mayBeCreated ? MAY_BE_CREATED : lostConnection || noRoom || message;
    if (shown) notify('error', shown, options);
  },

  /** Returns the text unchanged if it cannot be encoded. */
  encodeRequestValue(value: string): string {
    try {
      return encodeURIComponent(value);
    } catch {
      return value;
    }
  },

  decodeRequestValue: decodeEscapes,

  createSortOptions(options?: { sort?: SortEntry | readonly SortEntry[] }): { sort?: string } {
    return options?.sort ? RequestUtils.getSortFromArray([options.sort].flat()) : {};
  },

  getSortFromArray(entries: readonly SortEntry[]): { sort: string } {
    const texts = entries.map(({ field, order }) => `${field || 'id'}:${sortOrderMap[order ?? SortOrder.ASCENDING]}`);
    return { sort: texts.join('&sort=') };
  },
};
