import { DeviceOs } from '../base/DeviceOs';
import { makeLogger } from '../base/makeLogger';
import type { PhoneEntry } from '../bridge/PhoneBridge';
import type { FileApiClass } from './FileApi';
import type { FileCallback } from './FileBackend';

const logger = makeLogger('move-files');

/** Waits for one file operation; a failure gives nothing. */
const ask = <Result>(operation: (callback: FileCallback<Result>) => void) =>
  new Promise<Result | undefined>((resolve) =>
    operation((error, _code, result) => resolve(error ? undefined : result)),
  );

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
  void moveFiles(storage, `${storage.getAppStorageDir()}files/files/${earlierRoot}`).then(callback);
}

async function moveFiles(storage: FileApiClass, earlierFolder: string): Promise<void> {
  if (!(await ask<PhoneEntry | false>((done) => storage.isFolderExist(earlierFolder, done)))) return;
  const root = await ask<PhoneEntry>((done) => storage.getFolder('', done));
  if (!root) return;
  if (root.nativeUrl === `${earlierFolder}/`) return logger.log('folder is the same, skipping merging');

  const moves = await Promise.all(
    storage.getStartFolders().map(async (folder) => {
      const entries = await ask<PhoneEntry[]>((done) => storage.getFolderEntries(`${earlierFolder}/${folder}`, done));
      const moved = (entries ?? []).map(({ name }) =>
        ask<PhoneEntry>((done) => storage.moveTo(`${earlierFolder}/${folder}/${name}`, `${folder}/${name}`, done)),
      );
      return [entries, ...(await Promise.all(moved))];
    }),
  );
  const results = moves.flat();
  if (results.includes(undefined)) return logger.warn(`total moved: ${results.length} | merge with errors`);
  logger.log(`total moved: ${results.length} | merge done ok!`);
  await ask((done) => storage.removeFolder(earlierFolder, done));
}
