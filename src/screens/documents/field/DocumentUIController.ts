import { onEvents } from '~/kernel/base/onEvents';
import type { Release } from '~/kernel/base/Release';
import { FileApi } from '~/kernel/device/files/FileApi';
import type { ObjectToUpload } from '~/kernel/device/files/ObjectToUpload';
import { toPageAddress } from '~/kernel/device/files/toPageAddress';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { Document } from '~/entities/document/Document';
import type { DocumentController } from '~/entities/document/DocumentController';
import { Uploader } from '~/offline-store/uploads/Uploader';
import type { UploadEntry } from '~/components/files/UploadEntry';
import { type UploadCopy, UploaderEvents } from '~/vocabulary/events/UploaderEvents';
import { ObjectType } from '~/vocabulary/ObjectType';

/** Gets the stored document, or undefined if the upload was given up. */
export type OnUploadEnd = (document?: Partial<Document>) => void;

const idOf = ({ data }: Pick<UploadCopy, 'data'>) =>
  (data.additionalData?.createDocument as { id: string } | undefined)?.id;

/** Looks documents up, and makes new ones from files and addresses. */
export const DocumentUIController = {
  async getDocumentsByIds(ids: readonly string[]): Promise<Document[]> {
    await awaitStartContexts();
    return DomainContextProvider.queryByType(ObjectType.DOCUMENT).getByIds(ids);
  },

  /**
   * `describe` makes the upload. Resolves to the new document's id as soon as the file is in the queue. With `post`,
   * the upload ends when the document is shown in a feed.
   */
  async createDocument(
    describe: (controller: DocumentController) => ObjectToUpload,
    onEnd: OnUploadEnd,
    post?: UploadCopy['data']['post'],
  ): Promise<string> {
    await awaitStartContexts();
    const controller = DomainContextProvider.controllerByType(ObjectType.DOCUMENT);
    const upload = describe(controller);
    const { id } = upload.additionalData.createDocument as { id: string };
    DocumentUIController.followUpload(id, onEnd);
    await controller.createNewDocument(upload, post);
    return id;
  },

  /** The upload goes on, but no feed will show the document. */
  withdrawPost(id: string): void {
    Uploader.updateUploadItemByCriteria((upload) => {
      if (idOf(upload) !== id) return false;
      upload.data.post = undefined;
      return true;
    });
  },

  /** A refused upload stays in the queue, and so does not end. */
  followUpload(id: string, onEnd: OnUploadEnd): Release {
    const end: OnUploadEnd = (document) => {
      release();
      onEnd(document);
    };
    const releases = [
      onEvents(UploaderEvents.onDoneUpload, ({ item, data }) => {
        if (idOf(item) === id) end({ ...(data as Partial<Document>), id });
      }),
      onEvents(UploaderEvents.onRemoved, (upload) => {
        if (idOf(upload) === id) end();
      }),
    ];
    const release = () => releases.forEach((each) => each());
    return release;
  },

  /**
   * The files that wait in the queue, by the ids of their documents. They may wait for days on a phone, which has a
   * copy of each.
   */
  getQueued: (): ReadonlyMap<string | undefined, UploadEntry> =>
    new Map(
      Uploader.getUploadsByEntryId('').map((upload) => {
        const { originalName = '', uploadPhotoPath: copy } = upload.data;
        const url = copy && toPageAddress(FileApi.getFilePath(copy));
        return [idOf(upload), { file: { name: originalName }, url, isLoaded: false }];
      }),
    ),
};
