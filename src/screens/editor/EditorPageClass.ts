import { Broadcast } from '~/kernel/base/Broadcast';
import { notify } from '~/kernel/ports/notify';
import { translateText } from '~/kernel/ports/translateText';
import { FileApi } from '~/kernel/device/files/FileApi';
import { debounce } from '~/kernel/values/debounce';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { logFailure } from '~/server/rest/failures/logFailure';
import { showFailure } from '~/server/rest/failures/showFailure';
import { sameUser } from '~/server/session/sameUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import { Acl } from '~/access/Acl';
import { ApplicationState } from '~/access/ApplicationState';
import { PermissionCollection } from '~/access/PermissionCollection';
import { Plan } from '~/entities/plan/Plan';
import { AppStore } from '~/offline-store/store/AppStore';
import type { Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import type { ScopeWatcher } from '~/page-framework/dom/ScopeWatcher';
import { watchScope } from '~/page-framework/dom/watchScope';
import { BackPageClass } from '~/page-framework/pages/BackPageClass';
import { BasePageClass } from '~/page-framework/pages/BasePageClass';
import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import { listPlaceNames } from '~/page-framework/project/describePlace';
import { ProjectHelper } from '~/page-framework/project/ProjectHelper';
import { addressOf } from '~/page-framework/router/addressOf';
import { Route } from '~/page-framework/router/Route';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { Notify } from '~/components/notices/Notify';
import { FavoriteStarClass } from '~/components/older-pages/FavoriteStarClass';
import { PlanBGLoader } from '~/viewer/offline/PlanBGLoader';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { EditorViewEvents } from '~/vocabulary/events/plans/EditorViewEvents';
import { PageLayersEvents } from '~/vocabulary/events/plans/PageLayersEvents';
import { PermissionEvents } from '~/vocabulary/events/entities/PermissionEvents';
import { PlanEditorEvents } from '~/vocabulary/events/plans/PlanEditorEvents';
import { PlanLoaderEvents } from '~/vocabulary/events/plans/PlanLoaderEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { ProjectTaskEvents } from '~/vocabulary/events/entities/ProjectTaskEvents';
import { RemarksFiltersEvents } from '~/vocabulary/events/pages/RemarksFiltersEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { PolicyType } from '~/vocabulary/PolicyType';
import { TaskState } from '~/vocabulary/TaskState';
import type { PageId } from '~/vocabulary/PageId';
import { findArchivedPlace } from '../tasks/create/findArchivedPlace';
import { TaskFiltersStore } from '../tasks/filters/TaskFiltersStore';
import { BindTaskMode } from './BindTaskMode';
import { EditorHelper } from './EditorHelper';
import { EditorState } from './EditorState';
import { EditorStory } from './EditorStory';
import { LoadIndicator } from './LoadIndicator';
import { SheetsNavigationClass } from './SheetsNavigationClass';
import { Viewer } from './Viewer';
import { ViewerToolsAclUpdate } from './ViewerToolsAclUpdate';

const NAMESPACE = '.editor-page';
const NO_PLAN = 'plan-loader.no-plan-data';
/** The notice that asks where to place a task closes with the page. */
const ASKED_PLACE = 'place to bind';
/** The group of the tasks' layers. */
const TASK_LAYERS = 'sheetTask';
const POPUPS = { 'tq-layers': 'layers', 'tq-options': 'plan-options', 'tq-subplans': 'subplans' } as const;

/** Coming back from these is no new way into the editor. */
const SIDE_PAGES: readonly PageId[] = ['plan-options', 'show-task-attach-preview', 'camera', 'select-date'];

const kindOf = ({ genplan, originalFileName }: Plan): string =>
  `tq-plan-ext-${genplan ? 'genplan' : FileApi.getExtension(originalFileName ?? '').toLowerCase()}`;

/** Shows a plan. The drawing itself is `Viewer`'s. */
export class EditorPageClass extends BasePageClass {
  private readonly scope = { planExt: '', planName: '', planPlace: [] as { name: string }[], sheetName: '' };
  private readonly back = new BackPageClass('editor');
  private readonly star = new FavoriteStarClass('editor');
  private readonly sheets = new SheetsNavigationClass();
  private indicator?: LoadIndicator;
  private binding?: ScopeWatcher;
  private onClose?: () => void;
  private shownTaskId?: string;
  private boundTaskId?: string;
  /** What stands in the place of the plan's name if there is none. */
  private missing = NO_PLAN;
  private readonly askForPlace = debounce(() => {
    if (!this.indicator?.isShown() && Viewer.isStarted())
      notify('info', 'editor.selectPlaceToBind', { about: ASKED_PLACE });
  });

  constructor() {
    super({ id: 'editor', weight: 20 });
  }

  /** Replaces what closing the page does, until it is called without a callback. */
  setOnClose(onClose?: () => void): void {
    this.onClose = onClose;
  }

  override async getProjectEntryId(): Promise<string | undefined> {
    await awaitStartContexts();
    const plan = await this.readPlan();
    return PathUtils.getLastIdByType(plan?.ancestry, ObjectType.PROJECT);
  }

  getAclEntryId = (): string | undefined => RouteCommander.getKey('pl');

  getShownTaskTypes = (): TaskState[] =>
    Object.values(TaskState).filter((state) => Viewer.getLayerManager()?.isLayerVisible(TASK_LAYERS, state));

  getPageSpecificFilters = () => EditorHelper.getFilters();

  override prepareDomContent(content: Elements): void {
    this.binding?.destroy();
    this.binding = watchScope(content, this.scope);
    if (!Viewer.isStarted()) EditorStory.preventStop();
    Viewer.setDOMContent(content.find('.viewer-place'));
    this.indicator ??= new LoadIndicator();
    this.indicator.draw(() => this.abort());
    this.drawHeader(content);
    this.follow();
    this.sheets.init(content.find('.sheets-navigation'));
    if (Viewer.isStarted() && !this.indicator.isShown()) this.sheets.update();
    this.showPlanName();
  }

  override onShow(): void {
    EditorStory.refuseMissingPlan();
    this.shownTaskId = RouteCommander.getKey('task-id');
    this.boundTaskId = BindTaskMode.getBindTaskId();
    // The downloads of whole plans would slow the one that the user is waiting for.
    PlanBGLoader.pause();
    this.showPlanName();
    this.back.setBacks(SIDE_PAGES);
    PermissionCollection.waitLoadPermissions(() => this.shown && this.showButtons());
    Viewer.resize(true);
    this.sheets.update();
    if (!EditorState.getCurrentSheet() || this.indicator?.isShown()) return;
    Viewer.updateVisibleStates();
    Viewer.fillGaps();
    this.focusTask();
  }

  /** The address may ask for another task on the sheet that is already open. */
  override onRouteChanged(): void {
    const { pl, st, 'task-id': taskId } = RouteCommander.getAll();
    const bindTaskId = BindTaskMode.getBindTaskId();
    const isSameSheet = pl === EditorState.getCurrentPlanId() && (!st || st === EditorState.getCurrentSheetId());
    if (!isSameSheet) return;
    if (taskId && taskId !== this.shownTaskId) this.focusTask();
    this.shownTaskId = taskId;
    if (bindTaskId === this.boundTaskId) return;
    this.boundTaskId = bindTaskId;
    this.showButtons();
    ViewerToolsAclUpdate();
    if (bindTaskId) void this.armBinding();
    else Viewer.setDefaultState();
  }

  override onHide(): void {
    PlanBGLoader.resume();
    Notify.close(ASKED_PLACE);
    Viewer.resize(false);
    Viewer.setDefaultState();
    this.sheets.close();
  }

  override onBeforeChange(isIn: boolean): void {
    if (isIn || !this.indicator?.isShown()) return;
    // A sheet that finishes behind another page would be fitted into a place without a size.
    EditorStory.preventStop();
    this.indicator.hide();
  }

  override onSwitchEnd(isIn: boolean): void {
    if (isIn) void this.armBinding();
  }

  private drawHeader(content: Elements): void {
    const menu = content.find('.tq-top-menu');
    onTap(menu, 'tq-close', () => void this.close());
    onTap(menu, 'tq-sheet-tasks', () => EditorHelper.navigate('sheet-tasks'));
    for (const [className, popup] of Object.entries(POPUPS)) {
      onTap(menu, className, () => PageInstanceStorage.requirePage(popup).showPopup());
    }
    this.star.prepareContent({
      content: menu,
      button: menu.find('.tq-favorite'),
      type: ObjectType.PLAN,
      getCurrent: EditorState.getCurrentPlan,
    });
  }

  /** Subscribes anew at each drawing, so that every listener exists once. */
  private follow(): void {
    const { onPlanStartLoading, onLoadError, onError, onPlanDeleted, onPlanNameChanged, onSettingsChanged } =
      PlanEditorEvents;
    Broadcast.off(NAMESPACE);
    Broadcast.on(onPlanStartLoading, NAMESPACE, () => {
      this.missing = NO_PLAN;
      this.indicator?.show();
    });
    Broadcast.on(PlanLoaderEvents.onSheetLoadProgress, NAMESPACE, (caption, percent) =>
      this.indicator?.report(caption, percent),
    );
    // After a failure nothing may be left of the plan that was open before.
    Broadcast.on([PlanLoaderEvents.onPlanLoaded, onError, onPlanDeleted], NAMESPACE, () => {
      this.showPlanName();
      this.showButtons();
      this.sheets.update();
      void this.star.updateState();
    });
    Broadcast.on(PlanLoaderEvents.onSheetFiguresAdded, NAMESPACE, () => {
      Viewer.updateVisibleStates(true);
      if (!this.focusTask()) Viewer.fitToScreen();
    });
    Broadcast.on(PlanLoaderEvents.onSheetFinish, NAMESPACE, () => {
      this.indicator?.hide();
      this.showPlanName();
      this.sheets.updateActive();
      void this.armBinding();
    });
    Broadcast.on([onLoadError, onPlanDeleted], NAMESPACE, () => this.indicator?.hide());
    Broadcast.on(onError, NAMESPACE, (failure) => {
      if (failure === NO_PLAN) void this.tellOfMissingPlan();
      else if (typeof failure === 'string') notify('error', failure);
      else showFailure(failure);
    });
    Broadcast.on(onPlanDeleted, NAMESPACE, () => {
      if (this.shown) notify('error', 'editor.planDeleted');
    });
    Broadcast.on(CalverinEvents.onLogout, NAMESPACE, () => {
      this.showPlanName();
      this.sheets.update();
    });
    Broadcast.on([onPlanNameChanged, ProjectEntriesEvents.onPlanUpdated], NAMESPACE, () => this.showPlanName());
    Broadcast.on(onSettingsChanged, NAMESPACE, () => {
      Viewer.updateMeasure(EditorState.getCurrentSheet());
      this.showPlanName();
    });
    Broadcast.on([PermissionEvents._onReady, PermissionEvents.onUpdated], NAMESPACE, () => {
      if (!this.shown) return;
      this.showButtons();
      ViewerToolsAclUpdate();
    });
    Broadcast.on([RemarksFiltersEvents.onChanged, RemarksFiltersEvents.onReady], NAMESPACE, () => {
      Viewer.updateVisibleStates();
      this.showFilterBadge();
    });
    Broadcast.on(PageLayersEvents.allLayersVisibled, NAMESPACE, (areAllVisible) => {
      this.content?.find('.tq-layers .notify-badge').toggleClass('tq-hide', areAllVisible);
    });
    Broadcast.on(ProjectTaskEvents.onDeleted, NAMESPACE, (ids) => this.leaveDeletedTask(ids));
  }

  private showPlanName(): void {
    const plan = EditorState.getCurrentPlan();
    const hasSheets = (EditorState.getCurrentSheets()?.length ?? 0) > 1;
    // The notice of a failure goes away, and would leave an empty screen.
    this.scope.planName = plan ? (plan.name ?? '') : translateText(this.missing);
    // The app may open at the plan of yesterday's building, and those of all buildings look the same.
    const names = listPlaceNames(PathUtils.getLastIdByType(plan?.ancestry, ObjectType.PROJECT));
    this.scope.planPlace = names.map((name) => ({ name }));
    this.scope.sheetName = hasSheets ? (EditorState.getCurrentSheet()?.name ?? '') : '';
    this.scope.planExt = plan ? kindOf(plan) : '';
  }

  /** A link may lead to a plan that has been archived since. */
  private async tellOfMissingPlan(): Promise<void> {
    const id = RouteCommander.getKey('pl');
    const archived = id && (await findArchivedPlace(ObjectType.PLAN, id).catch(() => undefined));
    // By now the user may have opened another one.
    if (id !== RouteCommander.getKey('pl') || EditorState.getCurrentPlan()) return;
    if (archived) this.missing = 'editor.planArchived';
    this.showPlanName();
    notify('error', this.missing);
  }

  private showButtons(): void {
    const isRestoreMode = AppStore.isRestoreMode();
    const hasPlan = Boolean(EditorState.getCurrentPlan());
    const isHidden = {
      'tq-layers': !hasPlan,
      'tq-subplans':
        isRestoreMode || !Acl.hasAccessByEntity(PolicyType.plan_relation_update, EditorState.getCurrentPlan() ?? null),
      'tq-options': isRestoreMode || !hasPlan,
      'tq-sheet-tasks': BindTaskMode.isBindMode(),
    };
    for (const [name, isOff] of Object.entries(isHidden)) this.content?.find(`.${name}`).toggleClass('tq-hide', isOff);
    this.showFilterBadge();
  }

  private showFilterBadge(): void {
    this.content?.find('.tq-sheet-tasks .notify-badge').toggleClass('tq-hide', TaskFiltersStore.isEmpty());
  }

  /** Zooms to the task that the address names. Returns false if there is none, or it is hidden. */
  private focusTask(): boolean {
    const taskId = RouteCommander.getKey('task-id');
    if (!taskId) return false;
    Broadcast.trig(EditorViewEvents.beforeSetViewToTask, taskId);
    if (!Viewer.focusElement(taskId)) return false;
    Broadcast.trig(EditorViewEvents.setViewToTask, taskId);
    return true;
  }

  /** Called when the sheet is shown, and when the page comes in with the sheet of its last visit. */
  private async armBinding(): Promise<void> {
    const taskId = BindTaskMode.getBindTaskId();
    const sheet = EditorState.getCurrentSheet();
    if (!taskId || !sheet || !this.shown || this.indicator?.isShown()) return;
    try {
      if (await Viewer.armBinding(taskId, sheet, () => this.onBound())) this.askForPlace();
    } catch (failure) {
      showFailure(failure);
    }
  }

  /** The user goes back to where he came from. Without such a place he stays, with the usual tools. */
  private onBound(): void {
    if (this.onClose) this.onClose();
    else RouteCommander.removeKey('bind-task');
  }

  private leaveDeletedTask(ids: Readonly<Record<string, true>>): void {
    const taskId = BindTaskMode.getBindTaskId();
    if (!taskId || !this.shown || !(taskId in ids)) return;
    notify('error', 'editor.bindTaskDeleted');
    Route.pushState(addressOf('project-remarks', { pj: ApplicationState.getCurrentProjectId() }));
  }

  private abort(): void {
    EditorStory.preventStop();
    this.indicator?.hide();
    Broadcast.trig(EditorViewEvents.abortPlanLoading);
    void this.close();
  }

  private async close(): Promise<void> {
    if (this.onClose) return this.onClose();
    const plan = EditorState.getCurrentPlan() ?? this.findStoredPlan();
    if (!plan) return Route.pushState(this.back.DEFAULT_BACK_PATH);
    // What was looked at once will be wanted on the site, where there may be no network.
    if (PlanBGLoader.getPlanState(plan.id) === 'on-cloud') void this.keepPlan(plan.id);
    const target = this.back.getBackPathByItem(plan);
    Route.pushState(target || (await ProjectHelper.getBackPath({ item: plan, returnPage: 'project-psd' })));
  }

  private async keepPlan(id: string): Promise<void> {
    const isSameUser = sameUser();
    const load = async () => isSameUser() && PlanBGLoader.loadPlans([id]);
    const report = (failure: unknown) => logFailure('a plan that was looked at was not kept', failure);
    try {
      await load();
    } catch (failure) {
      report(failure);
      Broadcast.one(OnlineCheckEvents.online, () => void load().catch(report));
    }
  }

  /** Without a request: the user may be leaving because the server does not answer. */
  private findStoredPlan(): Plan | undefined {
    const stored = AppStore.getEntitySync({ id: RouteCommander.getKey('pl'), type: ObjectType.PLAN });
    return stored && EntityMapper.toDomainEntity(Plan, stored);
  }

  private readPlan(): Promise<Plan | undefined> {
    return DomainContextProvider.queryByType(ObjectType.PLAN).getById(RouteCommander.getKey('pl'));
  }
}
