import { getUnsentCreations } from '~/kernel/ports/getUnsentCreations';
import { notify } from '~/kernel/ports/notify';
import { translate } from '~/i18n/translate';
import { logFailure } from '~/server/rest/failures/logFailure';
import { Uploader } from '~/offline-store/uploads/Uploader';
import { ObjectType } from '~/vocabulary/ObjectType';

/** Says how much of a project or task still waits on this device: a document that is made now lacks it. */
export async function tellOfUnsent(placeId: string | null | undefined): Promise<void> {
  if (!placeId) return;
  const isInside = (id: string, ancestry = '') => id === placeId || ancestry.includes(`/${placeId}:`);
  try {
    const creations = [...(await getUnsentCreations()).values()];
    const tasks = creations.filter(
      (created) => created?.type === ObjectType.TASK && isInside(created.id, created.ancestry),
    );
    const files = Uploader.getUploads().filter(({ entryId, data }) => isInside(entryId, data.ancestry));
    if (!tasks.length && !files.length) return;
    notify('warning', translate.getTranslate('project.remarks.notSentYet', tasks.length, files.length));
  } catch (failure) {
    logFailure('the unsent changes could not be read', failure);
  }
}
