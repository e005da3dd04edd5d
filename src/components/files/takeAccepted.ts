import { FileUtils } from '~/kernel/device/files/FileUtils';
import { notify } from '~/kernel/ports/notify';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import { screenTexts } from '~/i18n/screenTexts';

/** The codes of the drop zone's library. */
type RefusalCode = 'too-many-files' | 'file-invalid-type' | 'file-too-large';

export interface FileLimits {
  /** In megabytes. */
  fileMaxSize: number;
  /** There is no limit without it. */
  maxFilesAmount?: number;
  acceptedFormats?: readonly string[];
  allowAllFormats?: boolean;
}

/** The first reason for which a file cannot be added. */
function findRefusal(
  { name, size }: Pick<File, 'name' | 'size'>,
  { fileMaxSize, acceptedFormats = FileUtils.DEFAULT_FORMATS, allowAllFormats }: FileLimits,
): RefusalCode | undefined {
  if (size > fileMaxSize * FileUtils.BYTES_IN_MEGABYTE) return 'file-too-large';
  const isAccepted = allowAllFormats || acceptedFormats.some((format) => name.toLowerCase().endsWith(format));
  return isAccepted ? undefined : 'file-invalid-type';
}

export function toRefusalText(code: string, { fileMaxSize, maxFilesAmount }: FileLimits): string {
  const { t } = screenTexts();
  if (code === 'too-many-files') return t('common:attachment.errorMaxAttachmentAmount', { count: maxFilesAmount });
  if (code === 'file-invalid-type') return t('common:attachment.errorFileType');
  if (code === 'file-too-large') return t('common:attachment.errorFileSize', { value: fileMaxSize });
  return t('common:attachment.errorUnknown');
}

/** Tells each reason once, with the files that it keeps out. Of too many files none is added. */
export function tellOfRefused(refused: readonly { file: { name: string }; code: string }[], limits: FileLimits): void {
  for (const code of new Set(refused.map((each) => each.code))) {
    const names = refused.flatMap((each) => (each.code === code ? escapeHtml(each.file.name) : []));
    const text = toRefusalText(code, limits);
    notify('error', code === 'too-many-files' ? text : `${text} - ${names.join(', ')}`);
  }
}

/** Returns the files that can be added, and tells of the others. */
export function takeAccepted(files: readonly File[], limits: FileLimits): File[] {
  const refused = files.flatMap((file) => {
    const code = findRefusal(file, limits);
    return code ? { file, code } : [];
  });
  tellOfRefused(refused, limits);
  return files.filter((file) => !refused.some((each) => each.file === file));
}
