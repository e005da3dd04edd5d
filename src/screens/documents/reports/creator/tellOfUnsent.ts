import { getUnsentCreations } from '~/kernel/ports/getUnsentCreations';
import { getUnsentEdits } from '~/kernel/ports/getUnsentEdits';
import { notify } from '~/kernel/ports/notify';
import { logFailure } from '~/server/rest/failures/logFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { Uploader } from '~/offline-store/uploads/Uploader';
import type { ObjectType } from '~/vocabulary/ObjectType';

/**
 * A document that is made now lacks what still waits on this device. The place is a project or a task. Forms have none,
 * nor do their files, and all of them count.
 */
export async function tellOfUnsent(types: readonly ObjectType[], placeId = ''): Promise<void> {
  const isInside = (id: string, ancestry = '') => id === placeId || ancestry.includes(`/${placeId}:`);
  try {
    const created = [...(await getUnsentCreations()).values()];
    const unsent = created.flatMap((item) => (item && types.includes(item.type as ObjectType) ? item : []));
    for (const type of types) {
      const ids = await getUnsentEdits(type);
      if (!placeId) unsent.push(...ids.map((id) => ({ id })));
      else if (ids.length) unsent.push(...(await DomainContextProvider.queryByType(type).getByIds(ids)));
    }
    const isIncomplete =
      unsent.some(({ id, ancestry }) => !placeId || isInside(id, ancestry)) ||
      Uploader.getUploads().some(({ entryId, data }) => isInside(entryId, data.ancestry));
    if (isIncomplete) notify('warning', 'project.remarks.notSentYet');
  } catch (failure) {
    logFailure('the unsent changes could not be read', failure);
  }
}
