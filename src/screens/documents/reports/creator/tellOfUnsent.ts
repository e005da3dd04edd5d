import { getUnsentCreations } from '~/kernel/ports/getUnsentCreations';
import { getUnsentEdits } from '~/kernel/ports/getUnsentEdits';
import { notify } from '~/kernel/ports/notify';
import { translate } from '~/i18n/translate';
import { logFailure } from '~/server/rest/failures/logFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { Uploader } from '~/offline-store/uploads/Uploader';
import { ObjectType } from '~/vocabulary/ObjectType';

/** Says how much of a project or task still waits on this device: a document that is made now lacks it. */
export async function tellOfUnsent(placeId: string | null | undefined): Promise<void> {
  if (!placeId) return;
  const isInside = (id: string, ancestry = '') => id === placeId || ancestry.includes(`/${placeId}:`);
  try {
    const created = [...(await getUnsentCreations()).values()].filter((item) => item?.type === ObjectType.TASK);
    const editedIds = await getUnsentEdits(ObjectType.TASK);
    const edited = editedIds.length ? await DomainContextProvider.queryByType(ObjectType.TASK).getByIds(editedIds) : [];
    const unsent = [...created, ...edited].flatMap((task) => (task && isInside(task.id, task.ancestry) ? task.id : []));
    const tasks = new Set(unsent);
    const files = Uploader.getUploads().filter(({ entryId, data }) => isInside(entryId, data.ancestry));
    if (!tasks.size && !files.length) return;
    notify('warning', translate.getTranslate('project.remarks.notSentYet', tasks.size, files.length));
  } catch (failure) {
    logFailure('the unsent changes could not be read', failure);
  }
}
