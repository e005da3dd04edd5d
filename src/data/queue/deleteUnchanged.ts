import { translateText } from '~/kernel/ports/translateText';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import type { BaseApiService } from '~/server/rest/BaseApiService';
import { mayArriveLater } from '~/server/rest/failures/mayArriveLater';
import type { RequestFailure } from '~/server/rest/failures/RequestFailure';
import { HttpRequest } from '~/server/rest/HttpRequest';
import { sameUser } from '~/server/session/sameUser';
import type { PlainItem } from '../core/entity/PlainItem';
import { PaginationUtils } from '../core/specification/PaginationUtils';
import { labelOf } from './labelOf';

/**
 * Sends a deletion that has waited on the phone since `date`. What others have changed since then stays, such as an inspection that its reviewer
 * has accepted: a server deletes forms and inspections for good. The queue treats this like a forbidden change: it tells the user, and brings
 * the items back to the phone.
 */
export function deleteUnchanged(api: BaseApiService<PlainItem>, ids: readonly string[], date: number): HttpRequest {
  const isSameUser = sameUser();
  let request: HttpRequest | undefined;
  // Somebody may have ticked hundreds of forms, and a proxy refuses an address with all their ids.
  const read = (some: string[]) => {
    const items = api.getItems({ ids: some });
    request = items;
    return items.asPromise();
  };
  const send = async () => {
    const stored = await PaginationUtils.requestWithPagination([...ids], read).catch((failure: unknown) => {
      if (mayArriveLater(failure)) throw failure;
      return [];
    });
    // Not corrected by the server's clock: what the user himself has changed before has a date of the same device.
    const changed = stored.filter(({ updatedDate }) => Number(updatedDate ?? 0) > date);
    if (changed.length) {
      const names = changed.map((item) => escapeHtml(labelOf(item))).filter(Boolean);
      const message = [translateText('commandQueue.notDeleted'), ...names].join('<br>');
      throw { status: 403, message } satisfies RequestFailure;
    }
    // After a logout, the next user must not send it. Rejects like a cancelled request.
    if (!isSameUser()) throw undefined;
    request = api.deleteItem(ids);
    return request;
  };
  return new HttpRequest(send(), () => request?.cancel());
}
