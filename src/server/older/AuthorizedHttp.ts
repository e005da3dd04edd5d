import type { Suspend } from '~/kernel/base/Suspend';
import { RequestUtils } from '~/server/rest/RequestUtils';
import { Http, JSON_CONTENT, type SendOptions } from './Http';

/** Adds the session headers. The caller's own headers take precedence. */
function withSession(options: SendOptions = {}): SendOptions {
  const given = Object.entries(options.headers ?? {}).filter(([, value]) => value);
  return { ...options, headers: { ...AuthorizedHttp.getHeaders(), ...Object.fromEntries(given) } };
}

/** `Http` with the session headers, for requests of the older code on behalf of the user. */
export const AuthorizedHttp = {
  getHeaders: (): Record<string, string> => RequestUtils.getHeaders(),

  get: (url: string, options?: SendOptions): Suspend => Http.get(url, { cache: false, ...withSession(options) }),

  post: (url: string, data?: unknown, options?: SendOptions): Suspend => Http.post(url, data, withSession(options)),

  put: (url: string, data?: unknown, options?: SendOptions): Suspend =>
    Http.send({ url, type: 'PUT', contentType: JSON_CONTENT, data: JSON.stringify(data), ...withSession(options) }),

  remove: (url: string, options?: SendOptions): Suspend => Http.send({ url, type: 'DELETE', ...withSession(options) }),

  sendFile(url: string, file: Blob, options?: SendOptions): Suspend {
    const data = new FormData();
    data.append('file', file);
    return Http.send(url, { ...withSession(options), type: 'PUT', data, contentType: false, processData: false });
  },
};
