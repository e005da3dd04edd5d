import { DeviceOs } from '../base/DeviceOs';
import { makeLogger } from '../base/makeLogger';
import type { PhoneEntry } from '../bridge/PhoneBridge';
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

  const failures = await Promise.all(storage.getStartFolders().map((name) => moveFolder(storage, earlierFolder, name)));
  const total = `total moved: ${failures.flat().length}`;
  if (failures.flat().some(Boolean)) return logger.warn(`${total} | merge with errors`);
  logger.log(`${total} | merge done ok!`);
  await fileAnswer((done) => storage.removeFolder(earlierFolder, done));
}

/** Returns a failure flag for the listing of the folder, followed by one for each entry. */
async function moveFolder(storage: FileApiClass, earlierFolder: string, name: string): Promise<boolean[]> {
  const folder = `${earlierFolder}/${name}`;
  const [hasFailed, , entries = []] = await fileAnswer<PhoneEntry[]>((done) => storage.getFolderEntries(folder, done));
  const moves = entries.map((entry) =>
    fileAnswer<PhoneEntry>((done) => storage.moveTo(`${folder}/${entry.name}`, `${name}/${entry.name}`, done)),
  );
  return [hasFailed, ...(await Promise.all(moves)).map(([hasMoveFailed]) => hasMoveFailed)];
}
