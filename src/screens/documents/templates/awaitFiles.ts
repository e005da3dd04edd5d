import { when } from 'mobx';
import { onEvents } from '~/kernel/base/onEvents';
import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import { screenTexts } from '~/i18n/screenTexts';
import { RequestUtils } from '~/server/rest/RequestUtils';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { Uploader } from '~/offline-store/uploads/Uploader';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { type UploadCopy, UploaderEvents } from '~/vocabulary/events/UploaderEvents';

/**
 * A field of the form shows for a second that its file has arrived, and reads the document if the server's answer lacks
 * it.
 */
const FIELD_UPDATE_MS = 5000;
const NO_CONNECTION = 'system.checkServConn';

const documentOf = ({ data }: UploadCopy): string =>
  (data.additionalData?.createDocument as { id?: string } | undefined)?.id ?? '';

/** Whether one of the documents stands in the data without the address of its file. */
function lacksAddress(data: unknown, ids: ReadonlySet<unknown>): boolean {
  if (Array.isArray(data)) return data.some((each) => lacksAddress(each, ids));
  if (!isPlainObject(data)) return false;
  if (ids.has(data.id)) return !data.url;
  return Object.values(data).some((each) => lacksAddress(each, ids));
}

/** Resolves when these uploads are done. Rejects at the first failure, whose message is for the user. */
const awaitUploads = (uploads: Set<string>): Promise<void> =>
  new Promise((resolve, reject) => {
    const end = (failure?: string) => {
      for (const release of releases) release();
      if (failure) reject(new Error(failure));
      else resolve();
    };
    const fail = (id: string, failure?: unknown) => {
      if (!uploads.has(id)) return;
      end(
        RequestUtils.isLostConnectionError(failure)
          ? NO_CONNECTION
          : screenTexts().t('common:reportTemplateDialog.fileFailed'),
      );
    };
    const releases = [
      onEvents(UploaderEvents.onDoneUpload, ({ item }) => {
        if (uploads.delete(item.id) && !uploads.size) end();
      }),
      onEvents(UploaderEvents.onFailUpload, ({ item, data }) => fail(item.id, data)),
      onEvents(UploaderEvents.onRemoved, ({ id }) => fail(id)),
      onEvents(OnlineCheckEvents.offline, () => end(NO_CONNECTION)),
    ];
    // One that has failed before would otherwise wait for up to ten minutes.
    for (const id of uploads) Uploader.reUpload(id);
  });

/** Waits until the server has the files that the data of a form names, and the data has their addresses. */
export async function awaitFiles(getData: () => unknown): Promise<void> {
  const text = JSON.stringify(getData()) ?? '';
  const named = Uploader.getUploadsByEntryId('').filter(
    (upload) => documentOf(upload) && text.includes(documentOf(upload)),
  );
  if (!named.length) return;
  if (!OnlineCheck.isOnline()) throw new Error(NO_CONNECTION);
  await awaitUploads(new Set(named.map(({ id }) => id)));
  const ids = new Set(named.map(documentOf));
  // If the addresses have not come by then, the server finds the files by their ids.
  await when(() => !lacksAddress(getData(), ids), { timeout: FIELD_UPDATE_MS }).catch(() => {});
  // The user may have added others meanwhile.
  return awaitFiles(getData);
}
