import { FileUtils } from '~/kernel/device/files/FileUtils';

let lastCopy: Promise<unknown> = Promise.resolve();

/** Browsers cannot read a film of two gigabytes at once. It is sent from its folder then. */
async function readOrRefer(file: File): Promise<ArrayBuffer | File> {
  try {
    return await file.arrayBuffer();
  } catch (failure) {
    const start = await file
      .slice(0, 1)
      .arrayBuffer()
      .catch(() => undefined);
    if (!start) throw failure;
    return file;
  }
}

/**
 * A picked file can be read only as long as it stays unchanged in its folder, which may be on a memory card. Copies one
 * file after another, so that a hundred photos are not all in the page's memory at once.
 */
export function copyFile(file: File): Promise<File> {
  const { type, lastModified } = file;
  const name = FileUtils.getComposedName(file);
  const copy = lastCopy.then(async () => new File([await readOrRefer(file)], name, { type, lastModified }));
  lastCopy = copy.catch(() => {});
  return copy;
}
