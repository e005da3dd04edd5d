import { Broadcast } from '~/kernel/base/Broadcast';
import { platform } from '~/kernel/base/platform';
import { FileApi } from '~/kernel/device/files/FileApi';
import { StorageHelper } from '~/kernel/storage/StorageHelper';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { AttachmentEvents } from '~/vocabulary/events/entities/AttachmentEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { type UploadData, UploaderEvents } from '~/vocabulary/events/UploaderEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { AttachmentsCollection } from '../collections/AttachmentsCollection';
import { CacheAttachments } from './CacheAttachments';
import { Uploader } from './Uploader';

export interface CachedAttachment {
  id: string;
  urlToFile?: string;
  urlToThumbnail?: string;
}

/**
 * `path` is a native address on a phone (see `NativeFilePathConverter`). In a browser, and on a phone without a copy,
 * it is the server's.
 */
export type PathCallback = (error: boolean, path: string) => void;

/** The addresses of the attachments that were asked for: the older collection may not have them. */
const addresses = new Map<string, string>();
/** Marked pictures that the server has, while their attachments still carry the addresses of the former ones. */
const replacements = new Map<string, Readonly<UploadData>>();

async function keepReplacement(data: Readonly<UploadData>): Promise<void> {
  const { id, formerAddress } = data;
  if (!id || !formerAddress) return;
  replacements.set(id, data);
  const attachment = await DomainContextProvider.queryByType(ObjectType.ATTACHMENT)
    .getById(id)
    .catch(() => undefined);
  // The event may have come before the upload's answer. No other will free the picture's memory.
  const isOutdated = attachment && attachment.urlToFile !== formerAddress;
  if (isOutdated && replacements.get(id) === data) replacements.delete(id);
}

async function find(address: string | undefined, callback: PathCallback): Promise<void> {
  if (!address) return callback(true, '');
  if (!platform.isNative) return callback(false, address);
  if (await CacheAttachments.download(address)) return callback(false, CacheAttachments.getFilePath(address));
  // The phone may have no room for a copy.
  if (OnlineCheck.isOnline()) callback(false, StorageHelper.toStorageUrl(address));
  else callback(true, '');
}

/**
 * The files of attachments as the user sees them: what he has added or changed himself shows before the server has it.
 */
export const AttachCacherStatus = {
  install(): void {
    Broadcast.on(UploaderEvents.onDoneUpload, ({ item }) => void keepReplacement(item.data));
    Broadcast.on(AttachmentEvents.onUpdated, ({ id }) => void replacements.delete(id));
    Broadcast.on(CalverinEvents.onLogout, () => {
      addresses.clear();
      replacements.clear();
    });
  },

  /** Whether the attachment opens without a connection. */
  isCached(id: string): boolean {
    if (!platform.isNative) return false;
    if (Uploader.getUploadOfAttachment(id)?.data.uploadPhotoPath) return true;
    const address = addresses.get(id) ?? AttachmentsCollection.getItemById(id)?.urlToFile;
    return typeof address === 'string' && CacheAttachments.has(address);
  },

  /** On a phone, downloads the file unless there is a copy. */
  getAttachFromEntity({ id, urlToFile }: CachedAttachment, callback: PathCallback): void {
    if (urlToFile) addresses.set(id, urlToFile);
    const sent = replacements.get(id);
    const shown = sent?.formerAddress === urlToFile ? sent : undefined;
    const { uploadPhotoPath, object } = Uploader.getUploadOfAttachment(id)?.data ?? shown ?? {};
    if (uploadPhotoPath) callback(false, FileApi.getFilePath(uploadPhotoPath));
    // A browser keeps a marked picture as text, which it can show.
    else if (object?.startsWith('data:')) callback(false, object);
    else void find(urlToFile, callback);
  },

  getThumbFromEntity({ urlToThumbnail }: CachedAttachment, callback: PathCallback): void {
    void find(urlToThumbnail, callback);
  },
};
