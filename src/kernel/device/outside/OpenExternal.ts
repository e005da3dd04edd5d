import { FileApi, type FileApiClass } from '../files/FileApi';
import { openWindow } from './openWindow';

/** Opens a stored file in another app of the phone. Without a way to do that, the address opens in a browser. */
export function OpenExternal(
  path: string,
  onDone = () => {},
  onFail = () => {},
  files: Pick<FileApiClass, 'getMeta'> = FileApi,
): void {
  const phone = globalThis.phoneBridge;
  if (!phone) return void openWindow(path);
  files.getMeta(path, (error, _code, file) => {
    if (error || !file || !phone.fileOpener) return void openWindow(path);
    phone.fileOpener.open(file.nativeUrl.replace('/local//', '/local/'), file.type).then(onDone, onFail);
  });
}
