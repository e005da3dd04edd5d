import { platform } from '~/kernel/base/platform';
import { ReloadProjects } from './ReloadProjects';

/** The version in which the format of the data stored on the phone changed. */
const CHANGED_IN_VERSION = '1.21.4';

/** Called when the phone is ready. */
export function startDataMigration(): void {
  if (platform.isNative) ReloadProjects.reloadToVersion(CHANGED_IN_VERSION);
}
