import { DeviceOs } from '../../base/DeviceOs';
import { makeLogger } from '../../base/makeLogger';
import type { PhoneEntry } from '../../bridge/PhoneBridge';
import type { FileApiClass } from './FileApi';
import { fileAnswer } from './fileAnswer';

const logger = makeLogger('move-files');

/**
 * Earlier versions kept the files elsewhere on Android: moves them into today's root folder. What cannot be moved stays
 * where it is, for the next start.
 */
export function MoveFromInternalToCompatibility(
  callback: () => void,
  storage: FileApiClass,
  earlierRoot: string,
  isAndroid = DeviceOs.os() === DeviceOs.TYPE_ANDROID,
): void {
  if (!isAndroid) return callback();
  void moveFiles(storage, `${storage.getAppStorageDir()}files/files/${earlierRoot}`).finally(callback);
}

async function moveFiles(storage: FileApiClass, earlierFolder: string): Promise<void> {
  const [, , earlier] = await fileAnswer<PhoneEntry | false>((done) => storage.isFolderExist(earlierFolder, done));
  if (!earlier) return;
  const [, , root] = await fileAnswer<PhoneEntry>((done) => storage.getFolder('', done));
  if (!root) return;
  if (root.nativeUrl === earlier.nativeUrl) return logger.log('folder is the same, skipping merging');

  const failures = await moveEntries(storage, earlierFolder, '');
  const total = `total moved: ${failures.length}`;
  if (failures.some(Boolean)) return logger.warn(`${total} | merge with errors`);
  logger.log(`${total} | merge done ok!`);
  await fileAnswer((done) => storage.removeFolder(earlierFolder, done));
}

/** Moves everything that the folder holds. Returns a failure flag for the listing of each folder and for each file. */
async function moveEntries(storage: FileApiClass, from: string, to: string): Promise<boolean[]> {
  const [hasFailed, , entries = []] = await fileAnswer<PhoneEntry[]>((done) => storage.getFolderEntries(from, done));
  const moves = entries.map(async ({ name, isFile }) => {
    const [source, target] = [`${from}/${name}`, to ? `${to}/${name}` : name];
    if (!isFile) {
      const [hasNoFolder] = await fileAnswer((done) => storage.createFolder(target, done));
      return hasNoFolder ? [true] : moveEntries(storage, source, target);
    }
    const [hasMoveFailed] = await fileAnswer<PhoneEntry>((done) => storage.moveTo(source, target, done));
    return [hasMoveFailed];
  });
  return [hasFailed, ...(await Promise.all(moves)).flat()];
}
