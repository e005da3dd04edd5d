import { Broadcast } from '~/kernel/base/Broadcast';
import { awaitEntityUpdate } from '~/kernel/ports/awaitEntityUpdate';
import { debounce } from '~/kernel/values/debounce';
import { PermissionCollection } from '~/access/PermissionCollection';
import { PermissionEvents } from '~/vocabulary/events/entities/PermissionEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { ProjectsLoadEvents } from '~/vocabulary/events/ProjectsLoadEvents';
import { PurgeCacheEvents } from '~/vocabulary/events/PurgeCacheEvents';
import type { IdMap, ItemChanges } from '~/vocabulary/payloads';
import { StoreDetector } from '../storage/StoreDetector';
import type { StoreItem } from '../storage/StoreItem';
import { toIdMap } from '../store/pulls/toIdMap';
import { ProjectsCollection } from './ProjectsCollection';

const STORE_DETECTOR_KEY = 'project-entries';
/** A burst of changes is stored in one write. */
const COMMIT_AFTER_MS = 200;
/** A move arrives as several events, for the project and for each right on it. In between, it looks unreadable. */
const PRUNE_AFTER_MS = 500;

/** Collects what changes in the project tree and commits it to the device; removes what the user may read no longer. */
export class ProjectEntriesClass {
  private readonly touched = new Set<string>();
  private readonly commitSoon = debounce(() => this.commit(), COMMIT_AFTER_MS);
  private isOpen = false;

  constructor(
    private readonly tree = ProjectsCollection,
    private readonly bus = Broadcast,
    private readonly rights: Pick<
      typeof PermissionCollection,
      'waitLoadPermissions' | 'isLoaded'
    > = PermissionCollection,
    private readonly detector = StoreDetector,
  ) {}

  install(): void {
    this.tree.bindOnChanged((id) => this.updateForQu(id));
    const pruneSoon = this.makePruning(() => this.removeProjectsWithNoAccess());
    this.bus.on(PermissionEvents.onUpdated, () => pruneSoon());
    this.bus.on([ProjectsLoadEvents.onStarted, ProjectsLoadEvents.onStopped, PurgeCacheEvents.onBeforePurge], () => {
      this.commitSoon.stop();
      this.close();
    });
  }

  prepareQu(): void {
    this.isOpen = true;
  }

  /** `commit` finds out whether the item was changed or removed. */
  updateForQu(id: string): void {
    this.touched.add(id);
  }

  finishQuUpdate(): void {
    this.detector.waitCmdUpdate(STORE_DETECTOR_KEY);
    this.commitSoon();
  }

  removeProjectsByMap(ids: Readonly<IdMap> | undefined): void {
    if (!ids) return;
    this.bus.trig(ProjectEntriesEvents.beforeRemove, ids);
    this.tree.rmItems(ids);
  }

  removeProjectsWithNoAccess(): void {
    this.whenRightsAreKnown(() => {
      this.prepareQu();
      this.removeProjectsByMap(toIdMap(this.tree.getUnreadable().map(({ id }) => id)));
      this.finishQuUpdate();
    });
  }

  /** Debounces `prune`, which removes unreadable items, and runs it only when the tree and the rights are loaded. */
  makePruning(prune: () => void): () => void {
    return debounce(async () => {
      // On a phone, the rights follow once its copy has read what was moved.
      await awaitEntityUpdate();
      this.whenRightsAreKnown(prune);
    }, PRUNE_AFTER_MS);
  }

  setNewList(records: readonly StoreItem[] | undefined): void {
    if (!records) return;
    this.tree.cleanProjects();
    for (const record of records) this.tree.pushNewItem(record);
  }

  trigProjectUpdated(changes?: ItemChanges<'project'>): void {
    this.bus.trig(ProjectEntriesEvents.onProjectUpdated, changes);
  }

  trigPlanUpdated(): void {
    this.bus.trig(ProjectEntriesEvents.onPlanUpdated);
  }

  trigFolderUpdated(): void {
    this.bus.trig(ProjectEntriesEvents.onFolderUpdated);
  }

  /** Before the rights are loaded nothing is readable, and pruning would remove everything. */
  private whenRightsAreKnown(prune: () => void): void {
    this.tree.waitProjectsLoad(() =>
      this.rights.waitLoadPermissions(() => {
        if (this.rights.isLoaded && this.tree.isLoaded()) prune();
      }),
    );
  }

  private commit(): void {
    const { tree } = this;
    if (!this.isOpen) return this.detector.updateLastWaitedCmd(STORE_DETECTOR_KEY);
    const ids = [...this.touched];
    const changed = ids.filter((id) => tree.isExist(id)).map((id) => tree.getItemById(id)!);
    const removedIds = ids.filter((id) => !tree.isExist(id));
    tree.quCommitItems(changed, removedIds);
    this.close();
  }

  private close(): void {
    this.touched.clear();
    this.isOpen = false;
    this.detector.updateLastWaitedCmd(STORE_DETECTOR_KEY);
  }
}

export const ProjectEntries = new ProjectEntriesClass();
