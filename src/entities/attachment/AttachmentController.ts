import { TimeProcessor } from '~/kernel/dates/TimeProcessor';
import { FileUtils } from '~/kernel/device/files/FileUtils';
import { ObjectToUpload, type Uploadable } from '~/kernel/device/files/ObjectToUpload';
import { MongoId } from '~/kernel/ids/MongoId';
import { addUpload, type NewUpload } from '~/kernel/ports/addUpload';
import { trackUploadStart } from '~/kernel/ports/trackUploadStart';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { CurrentUser } from '~/server/session/CurrentUser';
import type { ContextParts } from '~/data/core/ContextDescription';
import type { EntityRef } from '~/vocabulary/EntityRef';
import { UploadType } from '~/vocabulary/UploadType';
import type { Attachment } from './Attachment';
import { AttachmentStatus } from './AttachmentStatus';
import { AttachmentUtils } from './AttachmentUtils';

type Maybe<T> = T | null | undefined;

/** What is uploaded, with the id and the place that the attachment will have. */
type AttachmentStructure = NewUpload['data'] & { id: string };

const PROCESSOR = 'task-file-attach';

/** New files go into the upload queue; the server makes their attachments, which arrive by its events. */
export class AttachmentController {
  private readonly service;

  constructor({ service }: Pick<ContextParts<Attachment, unknown, unknown>, 'service'>) {
    this.service = service;
  }

  get maxAttachmentSize(): number {
    return AttachmentUtils.maxAttachmentSize;
  }

  createUploadObjectFromCanvas(picture: HTMLCanvasElement | string): ObjectToUpload {
    const name = `photo-${TimeProcessor.format(Date.now(), 'dd.mm.yy-h.m')}.jpeg`;
    return new ObjectToUpload(UploadType.TYPE_BASE64, picture, name);
  }

  createUploadObjectFromFile(file: File): ObjectToUpload {
    return new ObjectToUpload(UploadType.TYPE_FILE_SELECT, file, FileUtils.getComposedName(file));
  }

  createUploadObjectFromURI(address: string): ObjectToUpload {
    return new ObjectToUpload(UploadType.TYPE_NATIVE_UPLOAD, address, FileUtils.getFileName(address));
  }

  /** A session may end behind the phone's camera, so a photo names the `owner` who has opened it. */
  createAttachmentStructure(
    parent: EntityRef,
    upload: ObjectToUpload,
    owner = CurrentUser.getUserId(),
  ): AttachmentStructure {
    const { type, object, originalName, latitude, longitude } = upload;
    return {
      id: MongoId.create(),
      ancestry: PathUtils.getEntityPath(parent),
      parentId: parent.id,
      parentType: parent.type,
      owner,
      ...{ type, object, originalName, latitude, longitude },
    };
  }

  createNewAttachment(
    parent: Maybe<EntityRef>,
    upload: Maybe<ObjectToUpload>,
    settings?: Pick<NewUpload, 'locate'>,
  ): void {
    if (!parent || !upload) return;
    this.createAttachmentWithStructure(this.createAttachmentStructure(parent, upload), parent.id, settings);
  }

  createNewAttachments(parent: Maybe<EntityRef>, uploads: readonly ObjectToUpload[]): void {
    for (const upload of uploads) this.createNewAttachment(parent, upload);
  }

  /** With `locate`, the queue adds the place of the picture before it sends the file. */
  createAttachmentWithStructure(
    structure: Maybe<AttachmentStructure>,
    parentId: Maybe<string>,
    settings?: Pick<NewUpload, 'locate'>,
  ): void {
    if (!structure || !parentId) return;
    addUpload({ processor: PROCESSOR, entryId: parentId, data: structure, attachId: structure.id, ...settings });
    trackUploadStart();
  }

  /** `formerAddress` is that of the file which the user saw. If it has been replaced since, both files are kept. */
  replaceAttachment(
    parent: Pick<EntityRef, 'id'>,
    attachment: Attachment,
    object: Uploadable,
    type: UploadType,
    formerAddress = attachment.urlToFile,
  ): void {
    const { id, originalName } = attachment;
    attachment.status = AttachmentStatus.RELOAD;
    const data = { id, attachId: id, type, object, originalName, formerAddress };
    addUpload({ processor: PROCESSOR, entryId: parent.id, data });
  }

  /** Despite its name, returns true when the file is too large. A file given by its address is not checked. */
  canUploadByFileSize(file: string | { size?: number }): boolean {
    const size = typeof file === 'string' ? 0 : (file.size ?? 0);
    return size > this.maxAttachmentSize * FileUtils.BYTES_IN_MEGABYTE;
  }

  /** Failures reach the caller, who shows them. */
  removeAttachment(ids: readonly string[]): Promise<boolean> {
    return this.service.remove(ids);
  }
}
