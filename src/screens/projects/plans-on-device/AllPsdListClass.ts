import { Broadcast } from '~/kernel/base/Broadcast';
import { followEvents, onlyIf } from '~/kernel/base/followEvents';
import { whileShown } from '~/kernel/base/whileShown';
import { notify } from '~/kernel/ports/notify';
import { type EscapedHtml, escapeHtml } from '~/kernel/text/escapeHtml';
import { getOrCreate } from '~/kernel/values/getOrCreate';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { showFailure } from '~/server/rest/failures/showFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { SpecificationBuilder } from '~/data/core/specification/SpecificationBuilder';
import { SpecificationUtils } from '~/data/core/specification/SpecificationUtils';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import { ApplicationState } from '~/access/ApplicationState';
import { nameUploads } from '~/entities/plan/nameUploads';
import type { Plan } from '~/entities/plan/Plan';
import { PlanStatus } from '~/entities/plan/PlanStatus';
import { ProjectSeparate } from '~/offline-store/project-tree/ProjectSeparate';
import { dom, type Elements } from '~/page-framework/dom/dom';
import { kvclick } from '~/page-framework/dom/kvclick';
import { onTap } from '~/page-framework/dom/onTap';
import { IncompleteListClass } from '~/page-framework/lists/IncompleteListClass';
import { describePlace } from '~/page-framework/project/describePlace';
import { isUseOfflineCache } from '~/offline-store/storage/isUseOfflineCache';
import { type DownloadState, PlanBGLoader } from '~/viewer/offline/PlanBGLoader';
import { PlanSheetCacher } from '~/viewer/offline/PlanSheetCacher';
import { ApplicationEvents } from '~/vocabulary/events/ApplicationEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { PlanBGLoaderEvents } from '~/vocabulary/events/plans/PlanBGLoaderEvents';
import { PlanSheetCacherEvents } from '~/vocabulary/events/plans/PlanSheetCacherEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { ObjectType } from '~/vocabulary/ObjectType';

/** A project or folder with the plans directly in it. */
interface Place {
  parent?: { id: string; type: string; escapedName: EscapedHtml };
  plans: readonly Plan[];
}

interface PlanRow {
  id: string;
  /** The folder or project of the plans that follow, if it is not a plan. */
  type: string;
  name?: string;
  escapedName: EscapedHtml;
  /** Tells two versions of a drawing with one name apart. */
  upload: string;
  cachedSheets: number;
  totalSheets: number;
  status: DownloadState;
  isVisible: boolean;
  isSelected: boolean;
}

const CHANGES = [
  ApplicationEvents.currentProjectUpdated,
  ProjectEntriesEvents.onProjectUpdated,
  ProjectEntriesEvents.onFolderUpdated,
  ProjectEntriesEvents.onPlanUpdated,
  ProjectEntriesEvents.onPlanBulkUpdated,
  ProjectEntriesEvents.beforeRemove,
];

const FILTERS = { ALL: 'all', ON_DEVICE: 'on-device', ON_CLOUD: 'on-cloud' } as const;

async function readPlaces(search: string): Promise<Place[]> {
  await awaitStartContexts();
  const project = await DomainContextProvider.queryByType(ObjectType.PROJECT).getById(
    ApplicationState.getCurrentProjectId(),
  );
  if (!project) return [];
  const conditions = new SpecificationBuilder();
  for (const word of search.split(/\s+/).filter(Boolean)) conditions.field('name').regExp(word);
  const plans = await DomainContextProvider.queryByType(ObjectType.PLAN).getByParentPath(
    PathUtils.getEntityPath(project),
  );
  const found = SpecificationUtils.getSatisfiedItems(conditions.asSpecification(), plans);
  const ready = found.filter(({ status }) => status === PlanStatus.NORMAL);
  const byParent: Record<string, Plan[]> = {};
  for (const plan of ProjectSeparate.separateByTypes(ready, 'path')) {
    getOrCreate(byParent, plan.parentId ?? '', []).push(plan);
  }
  const ids = Object.keys(byParent);
  const parents = await Promise.all([
    DomainContextProvider.queryByType(ObjectType.PROJECT).getByIds(ids),
    DomainContextProvider.queryByType(ObjectType.FOLDER).getByIds(ids),
  ]);
  const parentById = new Map<string, Place['parent']>(parents.flat().map((parent) => [parent.id, parent]));
  return Object.entries(byParent).map(([id, own]) => ({ parent: parentById.get(id), plans: own }));
}

/** All plans of the current project, for download to the phone. */
export class AllPsdListClass extends IncompleteListClass<PlanRow, PlanRow> {
  private places: Promise<Place[]> | undefined;
  /** The project whose plans are shown. */
  private projectId: string | null | undefined;
  private readonly selectedIds = new Set<string>();
  private readonly marks: {
    filter: string;
    allCount: number;
    inCacheCount: number;
    notInCacheCount: number;
    isEmptyList: boolean;
    isAllSelected: boolean;
  };
  private readonly events = whileShown(() => [
    followEvents([...CHANGES, onlyIf(OnlineCheckEvents.online, () => !this.places)], () => this.reload()),
    followEvents([PlanSheetCacherEvents.onSheetCached, PlanBGLoaderEvents.changeDownloadState], () => {
      // After a failed read, each downloaded sheet would ask again and bring another notice.
      if (this.places) this.updateItemList();
    }),
  ]);

  constructor() {
    super({
      name: 'all-psd',
      search: true,
      updateList: () => this.reload(),
      setViewData: (rows, done) => {
        this.showCounts(rows);
        done(rows);
      },
    });
    const marks = { allCount: 0, inCacheCount: 0, notInCacheCount: 0, isEmptyList: true, isAllSelected: false };
    this.marks = Object.assign(this.scope, { filter: FILTERS.ALL, ...marks });
    Broadcast.on(CalverinEvents.onLogout, () => {
      this.places = undefined;
      this.clearItems();
    });
  }

  reload(): void {
    this.places = undefined;
    this.updateItemList();
  }

  override prepareContent(content: Elements): void {
    super.prepareContent(content);
    content.find('.download').toggleClass('tq-hide', !isUseOfflineCache());
    onTap(content, 'psd-filter', (button) => this.setFilter(FILTERS[button.attr('data-filter-id') as 'ALL']));
    onTap(content, 'download', () => this.download());
    // People quickly tick one plan after another, and then tap "Download". This handler follows that of the base, which
    // holds back the next tap.
    content.on('kvclick', ({ target }) => {
      if (dom(target as HTMLElement).closest('.def-item, .select-all').length) kvclick.allowNext();
    });
    content.find('.select-all input').on('change', () => this.toggleAll());
    content.on('change', '.def-item input', (event) => {
      const box = event.target as HTMLInputElement;
      this.select([box.closest<HTMLElement>('.def-item')!.dataset.id!], box.checked);
    });
  }

  override onShow(): void {
    super.onShow();
    this.events.onShow();
    this.selectedIds.clear();
    const projectId = ApplicationState.getCurrentProjectId();
    if (projectId !== this.projectId) this.clearItems();
    this.projectId = projectId;
    this.reload();
  }

  override onHide(): void {
    super.onHide();
    this.events.onHide();
  }

  override onItemClick(id: string | undefined, _listId: string | undefined, _mode: number, element: Elements): void {
    if (id && !element.closest('.checkbox-container').length) this.select([id], !this.selectedIds.has(id));
  }

  override getItems(callback: (rows: PlanRow[]) => void): void {
    const places = (this.places ??= readPlaces(this.getSearchValue()));
    places.then(
      (read) => callback(this.toRows(read)),
      (failure: unknown) => {
        if (places === this.places) this.places = undefined;
        if (this.shown) showFailure(failure);
        callback([]);
      },
    );
  }

  override createScopeItem(row: PlanRow): PlanRow {
    return { ...row };
  }

  override isItemsEqual(a: PlanRow, b: PlanRow): boolean {
    return Object.entries(a).every(([field, value]) => b[field as keyof PlanRow] === value);
  }

  private toRows(places: readonly Place[]): PlanRow[] {
    return places.flatMap(({ parent, plans }) => {
      const nameUpload = nameUploads(plans);
      const ofPlans = plans.map((plan) => ({ ...this.toPlanRow(plan), upload: nameUpload(plan) }));
      const isVisible = ofPlans.some((row) => row.isVisible);
      return parent ? [{ ...toHeading(parent), isVisible }, ...ofPlans] : ofPlans;
    });
  }

  private showCounts(rows: readonly PlanRow[]): void {
    const plans = rows.filter(({ type }) => type === ObjectType.PLAN);
    const inCacheCount = plans.filter(({ status }) => status === FILTERS.ON_DEVICE).length;
    Object.assign(this.marks, {
      allCount: plans.length,
      inCacheCount,
      notInCacheCount: plans.length - inCacheCount,
      isEmptyList: !plans.some((row) => row.isVisible),
    });
    this.showAllSelected(rows);
  }

  private toPlanRow({ id, type, name, escapedName }: Plan): Omit<PlanRow, 'upload'> {
    const { cachedSheets, totalSheets } = PlanSheetCacher.getPlanState(id);
    const status = PlanBGLoader.getPlanState(id);
    const { filter } = this.marks;
    const isVisible = filter === FILTERS.ALL || (filter === FILTERS.ON_DEVICE) === (status === FILTERS.ON_DEVICE);
    const isSelected = this.selectedIds.has(id);
    return { id, type, name, escapedName, cachedSheets, totalSheets, status, isVisible, isSelected };
  }

  private setFilter(filter: (typeof FILTERS)[keyof typeof FILTERS]): void {
    if (filter === this.marks.filter) return;
    this.marks.filter = filter;
    this.selectedIds.clear();
    this.updateItemList();
  }

  private getVisiblePlans(): PlanRow[] {
    return this.scope.items.filter(({ type, isVisible }) => type === ObjectType.PLAN && isVisible);
  }

  private select(ids: readonly string[], isSelected: boolean): void {
    for (const id of ids) {
      if (isSelected) this.selectedIds.add(id);
      else this.selectedIds.delete(id);
    }
    for (const row of this.scope.items) row.isSelected = this.selectedIds.has(row.id);
    this.showAllSelected(this.scope.items);
  }

  private toggleAll(): void {
    const visible = this.getVisiblePlans();
    const isAnyLeft = visible.some((row) => !row.isSelected);
    this.select(
      visible.map(({ id }) => id),
      isAnyLeft,
    );
  }

  private showAllSelected(rows: readonly PlanRow[]): void {
    const visible = rows.filter(({ type, isVisible }) => type === ObjectType.PLAN && isVisible);
    this.marks.isAllSelected = visible.length > 0 && visible.every((row) => row.isSelected);
  }

  private download(): void {
    // Also those that a later search has left out.
    const ids = [...this.selectedIds];
    if (!ids.length) return notify('warning', 'planBgLoader.nothingIsChosen');
    this.select(ids, false);
    PlanBGLoader.loadPlans(ids).catch(showFailure);
  }
}

const toHeading = ({ id, type, escapedName }: NonNullable<Place['parent']>): PlanRow => ({
  ...{ id, type, escapedName: escapeHtml(describePlace(id, ApplicationState.getCurrentProjectId())) || escapedName },
  ...{ upload: '', cachedSheets: 0, totalSheets: 0, status: 'on-cloud', isVisible: false, isSelected: false },
});
