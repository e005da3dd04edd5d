import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { makeLogger } from '~/kernel/base/makeLogger';
import { isRestoreMode } from '~/kernel/ports/isRestoreMode';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { latestOnly } from '~/kernel/values/latestOnly';
import type { EntityRef } from '~/vocabulary/EntityRef';
import { AppStoreModeEvents } from '~/vocabulary/events/AppStoreModeEvents';
import { AssignmentEvents } from '~/vocabulary/events/entities/AssignmentEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { PermissionEvents } from '~/vocabulary/events/entities/PermissionEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { PurgeCacheEvents } from '~/vocabulary/events/PurgeCacheEvents';
import type { IdMap } from '~/vocabulary/payloads';

type Place = Pick<EntityRef, 'id' | 'ancestry'>;

const { onProjectUpdated, onProjectCopy, onProjectBulkUpdated, onRootProjectsUpdated, beforeRemove } =
  ProjectEntriesEvents;
/** After these the user may see other projects than before. */
const RIGHTS_EVENTS = [
  PermissionEvents.onUpdated,
  PermissionEvents.onDeleted,
  AssignmentEvents.onUpdatedForMe,
  AssignmentEvents.onDeletedForMe,
];

const logger = makeLogger('Root Projects');

/**
 * The topmost projects that the user can see: for a user with access to one building only, that building is a root.
 * Loaded once, then kept current by events.
 */
export class RootProjects {
  /** The ancestry of each root. */
  private roots = new Map<string, string>();
  private readonly loads = latestOnly();
  private loading: Promise<void> | undefined;
  /** Something has changed since the running load sent its request. */
  private isOutdated = false;
  private isFollowing = false;

  constructor(
    private readonly query: { getAll(): Promise<readonly Place[]> },
    private readonly bus: EventBus = Broadcast,
  ) {}

  /** Rejects if the load fails and no roots are cached. */
  async getRootIds(): Promise<string[]> {
    this.follow();
    if (this.loading || !this.roots.size || isRestoreMode()) await this.updateRootProjects();
    return [...this.roots.keys()];
  }

  /** Calls during a load share it. */
  private updateRootProjects(): Promise<void> {
    if (this.loading) return this.loading;
    const isNewest = this.loads.next();
    const loading = this.load(isNewest).finally(() => {
      if (isNewest()) this.loading = undefined;
    });
    return (this.loading = loading);
  }

  private async load(isNewest: () => boolean): Promise<void> {
    try {
      let projects: readonly Place[];
      do {
        this.isOutdated = false;
        projects = await this.query.getAll();
        if (!isNewest()) return;
      } while (this.isOutdated);
      this.roots.clear();
      this.add(projects);
      logger.log('getRootProjects: ', this.roots.size);
    } catch (error) {
      logger.error('the projects could not be read', error);
      // Returning an empty list would look as if the user had no projects.
      if (!this.roots.size) throw error;
    }
  }

  /** Adds projects, then keeps only those that have no ancestor among the roots. */
  private add(projects: readonly Place[]): void {
    for (const { id, ancestry } of projects) this.roots.set(id, ancestry ?? '');
    const { roots } = this;
    const isRoot = ([, ancestry]: [string, string]) => !PathUtils.parsePath(ancestry).some(([id]) => roots.has(id!));
    this.roots = new Map([...roots].filter(isRoot));
  }

  /** Does nothing while no roots are loaded: a list started from an event would be mistaken for the complete one. */
  private addToKnown(projects: readonly Place[]): void {
    if (this.roots.size) this.add(projects);
  }

  private follow(): void {
    if (this.isFollowing) return;
    this.isFollowing = true;
    this.bus
      .on([onProjectUpdated, onProjectCopy], (project) => this.onProjectUpdate(project))
      .on(beforeRemove, (removed) => this.onRemove(removed))
      .on(onProjectBulkUpdated, (projects) => this.onBulkUpdate(projects))
      .on(RIGHTS_EVENTS, () => void this.onRightsChange())
      .on([PurgeCacheEvents.pleaseDropCollection, AppStoreModeEvents.onSet], () => this.drop())
      .on(CalverinEvents.onLogout, () => {
        // An answer for the former user must not reach the next one.
        this.loads.drop();
        this.loading = undefined;
        this.drop();
      });
  }

  private onProjectUpdate(project?: Place): void {
    if (!project?.ancestry) return;
    this.isOutdated = true;
    this.addToKnown([project]);
  }

  private onRemove(removed: Readonly<IdMap>): void {
    this.isOutdated = true;
    const gone = Object.keys(removed).filter((id) => this.roots.delete(id));
    if (gone.length) this.bus.trig(onRootProjectsUpdated);
  }

  private onBulkUpdate(projects: readonly Place[]): void {
    if (!projects.length) return;
    this.isOutdated = true;
    this.addToKnown(projects);
    this.bus.trig(onRootProjectsUpdated);
  }

  private async onRightsChange(): Promise<void> {
    this.isOutdated = true;
    if (this.loading) return;
    // Listeners of the event below load again, and get the failure then.
    await this.updateRootProjects().catch(() => {});
    this.bus.trig(onRootProjectsUpdated);
  }

  private drop(): void {
    this.isOutdated = true;
    this.roots.clear();
  }
}
