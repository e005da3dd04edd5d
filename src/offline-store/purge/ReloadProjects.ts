import { Broadcast } from '~/kernel/base/Broadcast';
import { makeLogger } from '~/kernel/base/makeLogger';
import { AppInfo } from '~/kernel/config/AppInfo';
import { LsStorage } from '~/kernel/storage/LsStorage';
import { CurrentUser } from '~/server/session/CurrentUser';
import { ProjectsLoadEvents } from '~/vocabulary/events/ProjectsLoadEvents';
import { StoreDetector } from '../storage/StoreDetector';
import { PurgeCache } from './PurgeCache';

const LOAD_ENDED = [ProjectsLoadEvents._onLoaded, ProjectsLoadEvents._onLoadError];
const RELOAD_AFTER_MS = 200;

const logger = makeLogger('reload-projects');

/** Loads the older collections anew after an upgrade that needs it, once on each device. */
export class ReloadProjectsClass {
  constructor(
    private readonly purge: Pick<typeof PurgeCache, 'dropCollections'> = PurgeCache,
    private readonly reloadedTo = new LsStorage<string>('reloaded-to-version'),
    private readonly isCurrentVersion = (version: string) => AppInfo.isCurrentVersion(version),
    private readonly isLoggedIn = () => CurrentUser.isLoggedIn(),
    private readonly bus = Broadcast,
  ) {}

  reloadToVersion(version: string): void {
    if (!version) return logger.error('no version to reload');
    if (version === this.reloadedTo.read() || !this.isCurrentVersion(version)) return;
    if (this.isLoggedIn()) this.startReloadProjects();
    this.reloadedTo.save(version);
  }

  /** Waits for the current load to succeed or fail first. */
  startReloadProjects(): void {
    const reload = () => {
      this.bus.off(LOAD_ENDED, reload);
      logger.info('start reload data');
      setTimeout(() => {
        // If the reload is cut off, the next start must not use the lists of the former version.
        StoreDetector.removeUserCmdId();
        this.purge.dropCollections();
      }, RELOAD_AFTER_MS);
    };
    this.bus.on(LOAD_ENDED, reload);
  }
}

export const ReloadProjects = new ReloadProjectsClass();
