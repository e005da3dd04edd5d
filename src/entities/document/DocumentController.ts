import { Broadcast } from '~/kernel/base/Broadcast';
import { AppConfig } from '~/kernel/config/AppConfig';
import { FileUtils } from '~/kernel/device/files/FileUtils';
import { ObjectToUpload, type Uploadable } from '~/kernel/device/files/ObjectToUpload';
import { MongoId } from '~/kernel/ids/MongoId';
import { addUpload } from '~/kernel/ports/addUpload';
import { trackUploadStart } from '~/kernel/ports/trackUploadStart';
import type { ContextParts } from '~/data/core/ContextDescription';
import { DocumentEvents } from '~/vocabulary/events/entities/DocumentEvents';
import type { UploadData } from '~/vocabulary/events/UploaderEvents';
import { UploadType } from '~/vocabulary/UploadType';
import type { Document } from './Document';

const PROCESSOR = 'document-attach';
const MAX_SIZE_MB = 50;

/** The upload of a document that does not exist yet. The server creates it under the id that is given here. */
function describe(type: UploadType, object: Uploadable, name: string): ObjectToUpload {
  const createDocument = { id: MongoId.create(), createdDate: Date.now(), name };
  return new ObjectToUpload(type, object, name, { createDocument });
}

/** New documents go into the upload queue; the server makes them, and they arrive by its events. */
export class DocumentController {
  private readonly service;

  constructor({ service }: Pick<ContextParts<Document, unknown, unknown>, 'service'>) {
    this.service = service;
  }

  /** In megabytes. */
  get maxDocumentSize(): number {
    return AppConfig.maxDocumentSize || MAX_SIZE_MB;
  }

  createUploadObjectFromFile(file: File): ObjectToUpload {
    return describe(UploadType.DOCUMENT_SELECT, file, FileUtils.getComposedName(file));
  }

  /** The server fetches the file from a web address. */
  createUploadObjectFromUrl(address: string): ObjectToUpload {
    return describe(UploadType.UPLOAD_FROM_URL, address, FileUtils.getFileName(address));
  }

  /** For a file of the phone, which the server cannot reach. */
  createUploadObjectFromURI(address: string): ObjectToUpload {
    return describe(UploadType.DOCUMENT_SELECT, address, FileUtils.getFileName(address));
  }

  /** Resolves when the file is in the queue. With `post`, the document is shown in a feed. */
  async createNewDocument(
    { type, object, originalName, additionalData }: ObjectToUpload,
    post?: UploadData['post'],
  ): Promise<void> {
    addUpload({ processor: PROCESSOR, entryId: '', data: { type, object, originalName, additionalData, post } });
    trackUploadStart();
  }

  createNewDocuments(uploads: readonly ObjectToUpload[]): void {
    for (const upload of uploads) void this.createNewDocument(upload);
  }

  /** Despite its name, returns true when the file is too large. A file given by its address is not checked. */
  canUploadByFileSize(file: string | { size?: number }): boolean {
    const size = typeof file === 'string' ? 0 : (file.size ?? 0);
    return size > this.maxDocumentSize * FileUtils.BYTES_IN_MEGABYTE;
  }

  /** Failures reach the caller, who shows them. */
  async removeDocument(ids: readonly string[]): Promise<boolean> {
    await this.service.remove(ids);
    Broadcast.trig(DocumentEvents.onRemove, Object.fromEntries(ids.map((id) => [id, true])));
    return true;
  }
}
