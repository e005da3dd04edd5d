import { platform } from '~/kernel/base/platform';
import { ReloadProjects } from './ReloadProjects';

/** What this version keeps on the phone differs from what was kept before. */
const CHANGED_IN_VERSION = '1.21.4';

/** Called when the phone is ready. */
export function startDataMigration(): void {
  if (platform.isNative) ReloadProjects.reloadToVersion(CHANGED_IN_VERSION);
}
