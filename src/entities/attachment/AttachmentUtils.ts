import { AppConfig } from '~/kernel/config/AppConfig';
import { FileUtils } from '~/kernel/device/files/FileUtils';
import type { ObjectToUpload } from '~/kernel/device/files/ObjectToUpload';
import { notify } from '~/kernel/ports/notify';
import { translate } from '~/i18n/translate';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { Attachment } from './Attachment';

const { BYTES_IN_MEGABYTE } = FileUtils;

/** The largest total of a download of several files, in bytes. */
export const MAX_ATTACHES_SIZE = 300 * BYTES_IN_MEGABYTE;
/** Counted for a file whose size is not known, in bytes. */
export const DEFAULT_ATTACHMENT_SIZE = 5 * BYTES_IN_MEGABYTE;
const DEFAULT_MAX_UPLOAD_SIZE_MB = 50;

type Sized = Pick<Attachment, 'fileSize'>;

/** How large files may be, and what is uploaded of them. */
export const AttachmentUtils = {
  /** In megabytes. */
  get maxAttachmentSize(): number {
    return AppConfig.maxAttachmentSize || DEFAULT_MAX_UPLOAD_SIZE_MB;
  },

  showMaxAttachmentError: (megabytes: number): void =>
    notify('error', translate.getTranslate('attachments.tooBigUploadSize', megabytes)),

  getFileSize: ({ fileSize }: Sized): number => fileSize ?? DEFAULT_ATTACHMENT_SIZE,

  getTotalFileSize: (files: readonly Sized[]): number =>
    files.reduce((total, file) => total + AttachmentUtils.getFileSize(file), 0),

  /** Whether the files are small enough to be downloaded together. */
  checkDownloadFileSize: (files: readonly Sized[]): boolean =>
    AttachmentUtils.getTotalFileSize(files) <= MAX_ATTACHES_SIZE,

  /** Takes the address of a file on the device, a picked file, or a photo as a canvas. */
  getObjectToUpload(file: string | File | HTMLCanvasElement): ObjectToUpload {
    const controller = DomainContextProvider.controllerByType(ObjectType.ATTACHMENT);
    if (typeof file === 'string') return controller.createUploadObjectFromURI(file);
    if (file instanceof HTMLCanvasElement) return controller.createUploadObjectFromCanvas(file);
    return controller.createUploadObjectFromFile(file);
  },
};
