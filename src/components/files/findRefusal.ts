import { FileUtils } from '~/kernel/device/files/FileUtils';
import { screenTexts } from '~/i18n/screenTexts';

/** The codes of the drop zone's library. */
export type RefusalCode = 'too-many-files' | 'file-invalid-type' | 'file-too-large';

export interface FileLimits {
  /** In megabytes. */
  fileMaxSize: number;
  /** There is no limit without it. */
  maxFilesAmount?: number;
  acceptedFormats?: readonly string[];
  allowAllFormats?: boolean;
}

/** The first reason for which a file cannot be added. */
export function findRefusal(
  { name, size }: Pick<File, 'name' | 'size'>,
  { fileMaxSize, acceptedFormats = FileUtils.DEFAULT_FORMATS, allowAllFormats }: FileLimits,
): RefusalCode | undefined {
  if (size > fileMaxSize * FileUtils.BYTES_IN_MEGABYTE) return 'file-too-large';
  const isAccepted = allowAllFormats || acceptedFormats.some((format) => name.toLowerCase().endsWith(format));
  return isAccepted ? undefined : 'file-invalid-type';
}

/** The text of the notice for a refused file. */
export function toRefusalText(code: string, { fileMaxSize, maxFilesAmount }: FileLimits): string {
  const { t } = screenTexts();
  if (code === 'too-many-files') return t('common:attachment.errorMaxAttachmentAmount', { count: maxFilesAmount });
  if (code === 'file-invalid-type') return t('common:attachment.errorFileType');
  if (code === 'file-too-large') return t('common:attachment.errorFileSize', { value: fileMaxSize });
  return t('common:attachment.errorUnknown');
}
