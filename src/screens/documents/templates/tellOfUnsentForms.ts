import { getUnsentCreations } from '~/kernel/ports/getUnsentCreations';
import { getUnsentEdits } from '~/kernel/ports/getUnsentEdits';
import { screenTexts } from '~/i18n/screenTexts';
import { logFailure } from '~/server/rest/failures/logFailure';
import { Uploader } from '~/offline-store/uploads/Uploader';
import { Notify } from '~/components/notices/Notify';
import { ObjectType } from '~/vocabulary/ObjectType';

/** A document of filled forms that is made now lacks what still waits on this device. */
export async function tellOfUnsentForms(): Promise<void> {
  try {
    const created = [...(await getUnsentCreations()).values()].filter(
      (item) => item?.type === ObjectType.FORM_INSTANCE,
    );
    // The status of an inspection is not in its form.
    const edited = [
      ...(await getUnsentEdits(ObjectType.FORM_INSTANCE)),
      ...(await getUnsentEdits(ObjectType.INSPECTION_REQUEST)),
    ];
    // Files of forms wait without the id of an entry.
    const files = Uploader.getUploadsByEntryId('');
    if (created.length || edited.length || files.length)
      Notify.warning(screenTexts().t('common:reportTemplateDialog.notSentYet'));
  } catch (failure) {
    logFailure('the unsent forms could not be read', failure);
  }
}
