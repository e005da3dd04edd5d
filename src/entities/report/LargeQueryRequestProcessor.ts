import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import { sameUser } from '~/server/session/sameUser';

/** What `processRequest` rejects with. */
export interface PartialFailure {
  errorData: unknown;
  /** The answers before the failure. */
  processedIds: readonly string[];
}

const IDS_PER_REQUEST = 200;

export const isPartialFailure = (failure: unknown): failure is PartialFailure =>
  isPlainObject(failure) && 'processedIds' in failure;

/**
 * Sends a long list of ids in pieces, one after another. The first failure ends it. A change of user ends it without a
 * failure: the next pieces would be sent in the name of somebody who has not asked for it.
 */
export const LargeQueryRequestProcessor = {
  async processRequest(
    request: (ids: readonly string[]) => PromiseLike<readonly string[]>,
    ids: readonly string[],
  ): Promise<string[]> {
    const isSameUser = sameUser();
    const processedIds: string[] = [];
    for (let start = 0; start < ids.length && isSameUser(); start += IDS_PER_REQUEST) {
      try {
        processedIds.push(...(await request(ids.slice(start, start + IDS_PER_REQUEST))));
      } catch (failure) {
        if (!isSameUser()) break;
        const errorData = (failure as { response?: unknown } | undefined)?.response ?? failure;
        throw { errorData, processedIds } satisfies PartialFailure;
      }
    }
    return processedIds;
  },
};
