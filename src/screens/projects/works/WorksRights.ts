import { AppConfig } from '~/kernel/config/AppConfig';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import { AppStore } from '~/offline-store/store/AppStore';
import { ProjectHelper } from '~/page-framework/project/ProjectHelper';
import type { TreeItem } from '~/page-framework/project/TreeItem';

export type WorkActionKind = 'duplicate' | 'move' | 'archive' | 'restore' | 'erase';
type Works = readonly TreeItem[];

/** What the user may do with the works of one project. */
export class WorksRights {
  constructor(
    private readonly isOwnParent = false,
    private readonly isArchivedParent = false,
  ) {}

  static async of(project: TreeItem): Promise<WorksRights> {
    return new WorksRights(await EntityUtils.isOwn(project), EntityUtils.isArchived(project));
  }

  can(kind: WorkActionKind, works: Works): boolean {
    const rules = {
      duplicate: () => ProjectHelper.canDuplicateWorks(works),
      move: () => ProjectHelper.canMoveItems(works, 'work'),
      archive: () => ProjectHelper.canArchiveAllItems(works, this.isOwnParent),
      restore: () => ProjectHelper.canRestoreOneLevelItems(works, this.isOwnParent, this.isArchivedParent),
      erase: () => ProjectHelper.canEraseItems(works, 'work'),
    };
    return rules[kind]();
  }

  canSelect(work: TreeItem): boolean {
    if (AppStore.isMainMode()) return this.can('archive', [work]) || this.can('move', [work]);
    return EntityUtils.isArchived(work) && (this.can('restore', [work]) || this.can('erase', [work]));
  }

  /** The actions that a menu lists, enabled or not. "Erase" is listed only if it is allowed. */
  getOffered(works: Works): WorkActionKind[] {
    if (AppStore.isRestoreMode()) return this.can('erase', works) ? ['restore', 'erase'] : ['restore'];
    return AppConfig.features.cloneWorks ? ['duplicate', 'move', 'archive'] : ['move', 'archive'];
  }
}
