import { FileUtils } from '~/kernel/device/files/FileUtils';

let lastCopy: Promise<unknown> = Promise.resolve();

/**
 * A picked file can be read only as long as it stays unchanged in its folder, which may be on a memory card. Copies one file after
 * another, so that a hundred photos are not all in the page's memory at once.
 */
export function copyFile(file: File): Promise<File> {
  const { type, lastModified } = file;
  const name = FileUtils.getComposedName(file);
  const copy = lastCopy.then(async () => new File([await file.arrayBuffer()], name, { type, lastModified }));
  lastCopy = copy.catch(() => {});
  return copy;
}
