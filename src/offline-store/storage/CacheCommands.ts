import { FileApi } from '~/kernel/device/files/FileApi';
import { notify } from '~/kernel/ports/notify';
import { sha512 } from '~/kernel/text/sha512';
import { CacheObjectsClass } from './CacheObjects';

const FOLDER = 'commands';

/** Keeps a list of commands for each entry, such as a plan, under the entry's id. */
class CacheCommandsClass extends CacheObjectsClass {
  constructor() {
    super(FOLDER, sha512);
  }

  install(): void {
    FileApi.addStartFolder(FOLDER, (error) => error && notify('error', 'commands-chunks.cannot-create-folder'));
  }
}

export const CacheCommands = new CacheCommandsClass();
