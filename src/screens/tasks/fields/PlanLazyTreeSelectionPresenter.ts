import { makeObservable, observable, runInAction } from 'mobx';
import { translate } from '~/i18n/translate';
import { latestOnly } from '~/kernel/values/latestOnly';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { ReadOptions } from '~/data/core/ReadOptions';
import { Sort } from '~/data/core/specification/Sort';
import { SpecificationBuilder } from '~/data/core/specification/SpecificationBuilder';
import { ApplicationState } from '~/access/ApplicationState';
import type { Folder } from '~/entities/folder/Folder';
import { nameUploads } from '~/entities/plan/nameUploads';
import type { Plan } from '~/entities/plan/Plan';
import { PlanStatus } from '~/entities/plan/PlanStatus';
import type { Project } from '~/entities/project/Project';
import { ProjectUtils } from '~/offline-store/project-tree/ProjectUtils';
import { describePlace } from '~/page-framework/project/describePlace';
import { findKnownProject } from '~/page-framework/project/findKnownProject';
import type { LazySelectionParams } from '~/components/selection/LazySelectionPresenter';
import { LazyTreeSelectionPresenter } from '~/components/selection/LazyTreeSelectionPresenter';
import { SelectionName } from '~/components/selection/SelectionName';
import type { TreeRecord } from '~/components/selection/ViewRecord';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { words } from './words';

type Entry = Project | Folder | Plan;

export interface PlanRow extends TreeRecord {
  status?: string;
  /** Why a plan cannot be used yet, or what tells it from others of its name. */
  description?: string;
}

const { onProjectUpdated, onFolderUpdated, onPlanUpdated, beforeRemove } = ProjectEntriesEvents;
const LEVEL = [ObjectType.PROJECT, ObjectType.FOLDER, ObjectType.PLAN] as const;
const isPlan = (entry: Entry): entry is Plan => entry.type === ObjectType.PLAN;

/** Walks the project tree down to the plans, one of which can be chosen. */
export class PlanLazyTreeSelectionPresenter extends LazyTreeSelectionPresenter<Entry, PlanRow> {
  /** The project of the task. */
  projectId = '';
  private isAboveReadable = false;
  private readonly checks = latestOnly();

  constructor(params: LazySelectionParams<Entry, PlanRow>) {
    super({
      name: SelectionName.PLAN_TREE,
      defaultTitle: words.text('select-plan.title'),
      withSearch: true,
      sort: Sort.asc('name'),
      updateEvents: [onProjectUpdated, onFolderUpdated, onPlanUpdated, beforeRemove],
      ...params,
    });
    makeObservable<this, 'isAboveReadable'>(this, { isAboveReadable: observable });
  }

  /** The user cannot go above a root project, nor to a level that he may not read. */
  override get isBackEnabled(): boolean {
    return this.isAboveReadable && super.isBackEnabled;
  }

  override onOpen(): void {
    const { currentProject } = ApplicationState;
    const place = this.findElsewhere(currentProject) ?? (currentProject && this.toViewDto([currentProject])[0]);
    if (place) this.setCurrentFolder(place);
    super.onOpen();
  }

  override setCurrentFolder(folder: PlanRow | undefined): void {
    super.setCurrentFolder(folder);
    void this.checkAbove(folder);
  }

  override getTitle(): string {
    return this.isBackEnabled ? super.getTitle() : words.text('select-plan.title');
  }

  /** The whole level comes at once, so there is never a further page. */
  override hasMore(): boolean {
    return false;
  }

  override getRequestOptions(): ReadOptions {
    return { sort: this.sort, withNumericOrdering: true };
  }

  async requestItems(): Promise<Entry[]> {
    const [level, options] = [this.getAncestrySpecification(this.getCurrentAncestry()), this.getRequestOptions()];
    const read = (type: (typeof LEVEL)[number]): Promise<Entry[]> =>
      DomainContextProvider.queryByType(type).getWhere(level, options);
    return (await Promise.all(LEVEL.map(read))).flat();
  }

  override requestSearchItems(): Promise<Entry[]> {
    const found = new SpecificationBuilder().addSpecification(this.getSearchSpecification());
    if (this.currentFolder) {
      this.addEmptyAndSpecification(found);
      found.addSpecification(this.getSearchAncestrySpecification());
    }
    return DomainContextProvider.queryByType(ObjectType.PLAN).findWhere(
      found.asSpecification(),
      this.getRequestOptions(),
    );
  }

  getFolderById(id: string, type?: string | null): Promise<Entry | undefined> {
    const isProject = type === ObjectType.PROJECT;
    return DomainContextProvider.queryByType(isProject ? ObjectType.PROJECT : ObjectType.FOLDER).getById(id);
  }

  override toViewDto(entries: readonly Entry[]): PlanRow[] {
    const nameUpload = nameUploads(entries.filter(isPlan));
    const nameFound = (plan: Plan) => this.searchValue && describePlace(plan.parentId, this.currentFolder?.id);
    return entries.map((entry) => ({
      id: entry.id,
      type: entry.type,
      ancestry: entry.ancestry,
      name: entry.name,
      parentId: PathUtils.getLastIdsByTypes(entry.ancestry).folder ?? entry.parentId,
      parentType: entry.parentType,
      isFolder: !isPlan(entry),
      isSelected: this.isItemSelected(entry.id),
      ...(isPlan(entry) && {
        status: entry.status,
        description:
          entry.status === PlanStatus.NORMAL
            ? [nameFound(entry), nameUpload(entry)].filter(Boolean).join(', ')
            : entry.statusMessage && translate.getTranslate(entry.statusMessage),
      }),
    }));
  }

  /**
   * Returns the project of the task if the current one does not contain it. The user may have followed a notice out of
   * another building, whose plans have the same names, and would move the task there. Among the favourites and the
   * schedules, no project is current.
   */
  private findElsewhere(current: Project | null): PlanRow | undefined {
    const project = findKnownProject(this.projectId);
    const isInside =
      current && PathUtils.isContainPath(PathUtils.getEntityPath(project), PathUtils.getEntityPath(current));
    return project && !isInside ? { ...project, isFolder: true } : undefined;
  }

  private async checkAbove(folder: PlanRow | undefined): Promise<void> {
    const isNewest = this.checks.next();
    const isBelowRoot = folder?.parentId && folder.parentType !== ObjectType.ORGANIZATION;
    const isReadable = Boolean(isBelowRoot) && (await ProjectUtils.isParentExist(folder!.parentId!).catch(() => false));
    if (isNewest()) runInAction(() => (this.isAboveReadable = isReadable));
  }
}
