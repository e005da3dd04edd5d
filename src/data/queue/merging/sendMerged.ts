import isEqual from 'fast-deep-equal';
import type { BaseApiService } from '~/server/rest/BaseApiService';
import type { PatchOperation } from '~/server/rest/createPatch';
import { isRequestFailure } from '~/server/rest/failures/isRequestFailure';
import { HttpRequest } from '~/server/rest/HttpRequest';
import { RequestUtils } from '~/server/rest/RequestUtils';
import { sameUser } from '~/server/session/sameUser';
import type { PlainItem } from '../../core/entity/PlainItem';
import { readPath } from '../../core/ItemWrites';
import { sendPatch, setAnyway } from '../../rest/sendPatch';
import { readPointer } from '../applyPatch';
import type { PatchData } from '../CommandDto';
import { findSums } from './findSums';
import { keepOthers } from './keepOthers';
import { omitDefaults } from './omitDefaults';
import { SharedLists } from './SharedLists';

/** After this many failed tests the update leaves without one: a server may give out a value otherwise each time. */
const MAX_TESTS = 3;

/**
 * Tests that the lists and groups which the patch replaces are still as they were read, or else the record in which
 * they were missing.
 */
function testRead(patch: readonly PatchOperation[], stored: PlainItem): PatchOperation[] {
  const read = (path: string) => readPath(stored, readPointer(path));
  const paths = patch.flatMap(({ path, value }) => {
    let known = path;
    while (known && read(known) === undefined) known = known.slice(0, known.lastIndexOf('/'));
    return known && [value, read(path)].some((each) => each instanceof Object) ? [known] : [];
  });
  return [...new Set(paths)].map((path) => ({ op: 'test', path, value: read(path) }));
}

/** Servers refuse a patch with a failed test in different ways, some with an internal error. */
const mayBeTest = (failure: unknown) =>
  isRequestFailure(failure) &&
  !RequestUtils.isLostConnectionError(failure) &&
  !RequestUtils.isBusyStatus(failure.status);

/**
 * Sends an update, merged with what the server has now; `updates` are those of `SharedLists.merge`. If somebody else
 * saves the same list between the read and the write, a test in the patch fails, and both are repeated.
 */
export function sendMerged(
  api: BaseApiService<PlainItem>,
  { ids, patch }: PatchData,
  updates: readonly PatchData[],
  onSend?: (patch?: readonly PatchOperation[]) => void,
): HttpRequest<PlainItem[]> {
  const isSameUser = sameUser();
  // Copies, since `omitDefaults` changes them, and the stored commands must stay as they are.
  const known = updates.map((update) => ({ ...update }));
  // Somebody may have archived the item since, alone or with its plan, and may restore it.
  const readItems = () => api.getItems({ ids, includeArchived: true });
  let request = readItems();
  const send = async () => {
    let refused: PatchOperation[] = [];
    for (let count = 0; ; count++) {
      const [stored] = await request;
      const own = stored ? await omitDefaults(api, patch, stored, known) : patch;
      const shared = stored ? keepOthers(SharedLists.merge(own, stored, known), stored) : own;
      const sums = stored ? await findSums(stored, shared) : [];
      // After a logout, the next user must not send it. Rejects like a cancelled request.
      if (!isSameUser()) throw undefined;
      const merged = setAnyway([...shared, ...sums]);
      const read = stored ? testRead(merged, stored) : [];
      // If nothing has changed since, the patch was refused for another reason, or the server takes no tests.
      const tests = count < MAX_TESTS && !isEqual(read, refused) ? read : [];
      request = sendPatch(api, ids, merged, onSend, tests);
      try {
        return await request;
      } catch (failure) {
        if (!tests.length || !mayBeTest(failure)) throw failure;
      }
      onSend?.();
      refused = tests;
      request = readItems();
    }
  };
  return new HttpRequest(send(), () => request.cancel());
}
