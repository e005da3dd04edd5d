import { latestOnly } from '~/kernel/values/latestOnly';
import { ApplicationState } from '~/access/ApplicationState';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { TreeItem } from '../TreeItem';
import { BaseParentPathPresenter, type PathItem } from './BaseParentPathPresenter';
import { ProjectPathHelper } from './ProjectPathHelper';

/** The breadcrumb of the projects above the current project or folder. */
export class ProjectParentPathPresenter extends BaseParentPathPresenter {
  protected readonly includeFolders: boolean;
  private requestedId: string | null = null;
  private entries: readonly TreeItem[] = [];
  private readonly loads = latestOnly();

  constructor({ includeFolders = false } = {}) {
    super();
    this.includeFolders = includeFolders;
  }

  async updatePath(): Promise<void> {
    const id = ApplicationState.getCurrentParentId();
    if (id !== this.requestedId) await this.load(id, false);
  }

  onItemClick(item?: PathItem): void {
    if (!item) return;
    const entry = this.entries.find(({ id }) => id === item.id);
    ProjectPathHelper.switchToProject(entry ?? { id: item.id, type: ObjectType.PROJECT });
  }

  toBreadcrumbsItems(entries: readonly Pick<TreeItem, 'id' | 'name'>[]): PathItem[] {
    return entries.map(({ id, name }) => ({ id, title: name ?? '' }));
  }

  protected async load(id: string | null, includeFolders: boolean): Promise<void> {
    const isNewest = this.loads.next();
    this.requestedId = id;
    try {
      const entries = await ProjectPathHelper.getProjectItems(id, includeFolders);
      if (!isNewest()) return;
      this.entries = entries;
      this.setParentPathItems(this.toBreadcrumbsItems([...ProjectPathHelper.nameUnreadable(entries), ...entries]));
    } catch (failure) {
      // The next call tries again.
      if (isNewest()) this.requestedId = null;
      throw failure;
    }
  }
}
