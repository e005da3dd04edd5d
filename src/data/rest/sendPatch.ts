import { ClientException } from '~/kernel/base/ClientException';
import { translateText } from '~/kernel/ports/translateText';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import type { BaseApiService } from '~/server/rest/BaseApiService';
import type { PatchOperation } from '~/server/rest/createPatch';
import { mayArriveLater } from '~/server/rest/failures/mayArriveLater';
import type { RequestFailure } from '~/server/rest/failures/RequestFailure';
import { HttpRequest } from '~/server/rest/HttpRequest';
import { sameUser } from '~/server/session/sameUser';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { PlainItem } from '../core/entity/PlainItem';

const ANCESTRY = '/ancestry';
const PROJECTS = '/projectsPath';

/**
 * Stored changes of earlier versions of the app name positions of a list. In a form, a number is the name of a field:
 * `storeWholeLists` has converted the positions of its lists.
 */
export const isPosition = ({ path }: PatchOperation): boolean => /\/\d+$/.test(path) && !path.startsWith('/data/');

/**
 * A stored patch may be days old. If its member has gone meanwhile, a server refuses "replace"; "add" sets a member in
 * either case. In a list it would insert one, so positions stay as they are.
 */
export const setAnyway = (patch: readonly PatchOperation[]): PatchOperation[] =>
  patch.map((operation) =>
    operation.op === 'replace' && !isPosition(operation) ? { ...operation, op: 'add' } : operation,
  );

/**
 * A request whose answer was lost is sent again, and a server refuses to remove a member that has gone. So the member
 * is set first, which works in either case.
 */
const makeRepeatable = (patch: readonly PatchOperation[]): PatchOperation[] =>
  patch.flatMap((operation): PatchOperation[] => {
    const { op, path } = operation;
    return op === 'remove' && !isPosition(operation) ? [{ op: 'add', path, value: null }, operation] : [operation];
  });

function replacePlace(patch: readonly PatchOperation[], ancestry: string, hasProjects: boolean): PatchOperation[] {
  const others = patch.filter(({ path }) => path !== ANCESTRY && path !== PROJECTS);
  const place: PatchOperation[] = [{ op: 'add', path: ANCESTRY, value: ancestry }];
  if (hasProjects) place.push({ op: 'add', path: PROJECTS, value: PathUtils.getProjectsPath(ancestry) });
  return [...place, ...others];
}

/**
 * Sends a patch. One that moves items takes the path of their new parent from the server: a colleague may have moved
 * that parent since the user chose it, perhaps days ago on a phone, and nobody finds what lies below a former path. If
 * it has been archived, the items would go into the archive with it, so they stay where they are.
 */
export function sendPatch(
  api: BaseApiService<PlainItem>,
  ids: readonly string[],
  changes: readonly PatchOperation[],
  onSend?: (patch: readonly PatchOperation[]) => void,
  tests: readonly PatchOperation[] = [],
): HttpRequest<PlainItem[]> {
  const patch = makeRepeatable(changes);
  const patchItem = (latest: PatchOperation[]) => {
    onSend?.(latest);
    return api.patchItem(ids, [...tests, ...latest]);
  };
  const chosen = patch.findLast(({ path }) => path === ANCESTRY)?.value as string | undefined;
  const { id, type } = PathUtils.getLastPathChunk(chosen);
  if (!id || !type) return patchItem(patch);

  const isSameUser = sameUser();
  let request = api.getSibling(type).getItems({ ids: [id], includeArchived: true });
  const send = async () => {
    const [parent] = await request.asPromise().catch((failure: unknown) => {
      if (mayArriveLater(failure)) throw failure;
      return [];
    });
    // What lies in the archive already may be moved there.
    const [shown] = parent?.archivedDate ? await (request = api.getItems({ ids })) : [];
    if (shown) throw { status: 403, message: translateText('commandQueue.placeArchived') } satisfies RequestFailure;
    // After a logout, the next user must not send it.
    if (!isSameUser()) throw undefined;
    const ancestry = parent && PathUtils.getEntityPath({ id, type, ancestry: parent.ancestry as string });
    if (ids.some((moved) => ancestry?.includes(`/${moved}:`))) throw new ClientException('move.popup.moveToItself');
    const isOutdated = ancestry && ancestry !== chosen;
    const hasProjects = api.getPath() === `/${ObjectType.TASK}`;
    request = patchItem(isOutdated ? replacePlace(patch, ancestry, hasProjects) : patch);
    return request.asPromise();
  };
  return new HttpRequest(send(), () => request.cancel());
}
