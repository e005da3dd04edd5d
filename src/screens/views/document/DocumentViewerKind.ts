import { FileUtils } from '~/kernel/device/files/FileUtils';
import { isOfficeFile } from '~/kernel/device/outside/openOfficeFile';
import { canFollow } from '~/kernel/text/canFollow';

export const DocumentViewerKind = {
  IMAGE: 'image',
  DOCUMENT: 'document',
  MODEL: 'model',
} as const;

export type DocumentViewerKind = (typeof DocumentViewerKind)[keyof typeof DocumentViewerKind];

/** Undefined for a file that no viewer shows. */
export function getDocumentViewerKind(src: string): DocumentViewerKind | undefined {
  if (!canFollow(src)) return undefined;
  if (FileUtils.isImageByFilename(src)) return DocumentViewerKind.IMAGE;
  if (isOfficeFile(src)) return DocumentViewerKind.DOCUMENT;
  return FileUtils.getExtension(src) === 'ifc' ? DocumentViewerKind.MODEL : undefined;
}
