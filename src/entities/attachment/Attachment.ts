import { StorageHelper } from '~/kernel/storage/StorageHelper';
import { Entity } from '~/data/core/entity/Entity';
import { entityClass } from '~/data/core/entity/entityClass';
import { double, integer, text, time } from '~/data/core/entity/fields';
import { AttachmentType } from '~/vocabulary/AttachmentType';
import { ObjectType } from '~/vocabulary/ObjectType';
import { AttachmentStatus } from './AttachmentStatus';

const toAddress = (path?: string) => path && StorageHelper.toStorageUrl(path);

/** A file of a task or of another entity. */
export class Attachment extends entityClass(ObjectType.ATTACHMENT, Entity, {
  /** The street address where a picture was taken. */
  address: text,
  fileName: text,
  /** In bytes. */
  fileSize: integer,
  contentType: text,
  latitude: double,
  longitude: double,
  /** As the user has named it. */
  originalName: text,
  status: text,
  uploadDate: time,
  urlToThumbnail: text,
  urlToFile: text,
  attachmentType: text,
}) {
  override status: string = AttachmentStatus.NONE;
  override attachmentType: string = AttachmentType.OTHER;
  private ownName?: string;
  private ownUploadDate?: number;
  private thumbnail?: string;
  private file?: string;

  override get originalName(): string | undefined {
    return this.ownName || this.fileName;
  }

  override set originalName(name: string | undefined) {
    this.ownName = name;
  }

  override get uploadDate(): number | undefined {
    return this.ownUploadDate || this.createdDate;
  }

  override set uploadDate(date: number | undefined) {
    this.ownUploadDate = date;
  }

  override get urlToThumbnail(): string | undefined {
    return toAddress(this.thumbnail);
  }

  override set urlToThumbnail(path: string | undefined) {
    this.thumbnail = path;
  }

  override get urlToFile(): string | undefined {
    return toAddress(this.file);
  }

  override set urlToFile(path: string | undefined) {
    this.file = path;
  }
}
