import { AppConfig } from '~/kernel/config/AppConfig';
import { AuthorizedHttp } from '~/server/older/AuthorizedHttp';
import type { SendOptions } from '~/server/older/Http';
import type { HttpResult } from '~/server/older/HttpResult';

/** Reads from the older endpoints of the main server. Rejects with the failed response. */
export function readOlder<T>(path: string, options?: SendOptions): Promise<T | null> {
  return new Promise((resolve, reject) => {
    AuthorizedHttp.get(AppConfig.server.serviceUrl + path, options)
      .done(({ response }: HttpResult<T>) => resolve(response))
      .fail((result: HttpResult) => reject(result));
  });
}
