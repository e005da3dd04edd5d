import { Broadcast } from '~/kernel/base/Broadcast';
import { onEvents } from '~/kernel/base/onEvents';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { logFailure } from '~/server/rest/failures/logFailure';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import type { Plan } from '~/entities/plan/Plan';
import { PlanStatus } from '~/entities/plan/PlanStatus';
import type { Sheet } from '~/entities/sheet/Sheet';
import { SheetCollection } from '~/offline-store/collections/SheetCollection';
import { ProjectsLoading } from '~/offline-store/store/pulls/ProjectsLoading';
import { Route } from '~/page-framework/router/Route';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { BackgroundDownloaderEvents } from '~/vocabulary/events/BackgroundDownloaderEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { PermissionEvents } from '~/vocabulary/events/entities/PermissionEvents';
import { PlanEditorEvents } from '~/vocabulary/events/plans/PlanEditorEvents';
import { PlanLoaderEvents } from '~/vocabulary/events/plans/PlanLoaderEvents';
import { PlanSheetCacherEvents } from '~/vocabulary/events/plans/PlanSheetCacherEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { PurgeCacheEvents } from '~/vocabulary/events/PurgeCacheEvents';
import { SheetEvents } from '~/vocabulary/events/entities/SheetEvents';
import { SyncServiceEvents } from '~/vocabulary/events/SyncServiceEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { type ChangesOrIds, isItemChanges, type ItemChanges } from '~/vocabulary/payloads';
import { EditorHelper } from './EditorHelper';
import { EditorState } from './EditorState';
import { PlanSheetMeta } from './PlanSheetMeta';
import { Viewer } from './Viewer';
import { ViewerToolsAclUpdate } from './ViewerToolsAclUpdate';

const { onPlanUpdated, onFolderUpdated, onProjectUpdated, onPlanVersionUpdated, beforeRemove } = ProjectEntriesEvents;

/**
 * What is still to be done, at the next visit if the editor is closed: `load` what the address names; `refresh` the
 * data of the open plan, because somebody has changed it; or `reconnect`, which becomes a load when there is a
 * connection again.
 */
type Due = 'load' | 'refresh' | 'reconnect';

/** Decides when the editor loads a plan: as the address asks, and again when the plan itself has changed. */
export class EditorStoryClass {
  /** What was loaded last. */
  private planId?: string;
  private sheetId?: string;
  private due?: Due;
  private isCheckDue = false;

  install(): void {
    const follow = (key: string, take: (value: string | undefined) => void) =>
      RouteCommander.createCommander({ pageId: 'editor', key, onSets: take, onChanged: take });
    follow('pl', (planId) => this.takePlanId(planId));
    follow('st', (sheetId) => this.takeSheetId(sheetId));
    // The user has gone back to the address that he came by, which opened the first sheet.
    RouteCommander.createCommander({ pageId: 'editor', key: 'st', onRemoved: () => this.takeFirstSheet() });

    onEvents(PlanLoaderEvents.onLoadError, (failure) => {
      Broadcast.trig(PlanEditorEvents.onLoadError, failure);
      this.fail(failure, EditorState.getCurrentSheets());
    });
    const { onBeforePurge, pleaseDropCollection } = PurgeCacheEvents;
    onEvents([onBeforePurge, pleaseDropCollection, CalverinEvents.onLogout], () => this.preventStop());
    onEvents(onPlanUpdated, (changes) => changes && this.updatePlan(changes));
    const { parentWasMoved } = SyncServiceEvents;
    const { onUpdated } = PermissionEvents;
    onEvents([onPlanUpdated, onFolderUpdated, onProjectUpdated, onUpdated, beforeRemove, parentWasMoved], () => {
      void this.checkPlan();
    });
    onEvents(onPlanVersionUpdated, (planId) => planId === this.planId && this.reload());
    // Over a weak signal, the phone may know of a new version before it can read its sheets.
    Broadcast.on(BackgroundDownloaderEvents.onLoadByPath, (_type, rows) => {
      const open = EditorState.getCurrentSheet();
      const { urlConverted }: Partial<Sheet> = rows.find(({ id }) => id === open?.id) ?? {};
      if (urlConverted && urlConverted !== open!.urlConverted) this.reload();
    });
    onEvents(PlanSheetCacherEvents.onPlanCached, (planId) => {
      if (planId === this.planId && Viewer.isFormerVersion()) this.reload();
    });
    onEvents(SheetEvents.onUpdated, (update) => this.updateSheets(update));
    onEvents(OnlineCheckEvents.online, () => {
      if (this.due === 'reconnect' && !EditorHelper.isEditorClosed()) this.reload();
    });
  }

  /** Ends the load and forgets the plan. The next address of the editor loads afresh. */
  preventStop(): void {
    this.stop();
    this.planId = this.sheetId = undefined;
    EditorState.clean();
  }

  /** For an address that names no plan, which changes none of the arguments followed here. */
  refuseMissingPlan(): void {
    // The page is also drawn anew while the address already belongs to the next one.
    const isAddressed = Route.getFieldValueByIndex(0) === 'editor';
    if (isAddressed && !RouteCommander.getKey('pl')) this.fail('editor.wrongPlanId');
  }

  private takePlanId(planId: string | undefined): void {
    if (planId !== this.planId) {
      this.stop();
      this.due = 'load';
    } else if (this.sheetId && !RouteCommander.getKey('st')) {
      // The sheet of the last visit is still open. A restart of the app or a new version opens the one that the address
      // names.
      Route.replaceArgs([...Route.getSubKeys(), `st=${this.sheetId}`].join('/'));
    }
    this.planId = planId;
    this.proceed();
  }

  private takeSheetId(sheetId: string | undefined): void {
    if (sheetId === this.sheetId) return;
    this.due = 'load';
    this.proceed();
  }

  private takeFirstSheet(): void {
    if (EditorHelper.isEditorClosed()) return;
    const planId = RouteCommander.getKey('pl');
    if (planId === this.planId) this.takeSheetId(EditorState.getCurrentSheets()?.[0]?.id);
    // The user comes back from a sheet that could not be opened, so no plan is open now.
    else if (!this.planId) this.takePlanId(planId);
  }

  private proceed(): void {
    if (!this.due || this.due === 'reconnect') return ViewerToolsAclUpdate();
    // While the connection stands, nothing else repeats a failed load.
    if (ProjectsLoading.hasFailed()) ProjectsLoading.startLoad();
    ProjectsLoading.waitProjectsLoad((isFailed) => {
      if (isFailed || EditorHelper.isEditorClosed()) return;
      // Several calls of `proceed` may have waited for the load. The first callback does what is due.
      if (this.due === 'load') this.load();
      else if (this.due === 'refresh') void this.refresh();
    });
  }

  private reload(): void {
    this.due = 'load';
    if (!EditorHelper.isEditorClosed()) this.proceed();
  }

  /** Keeps the drawing, and all that the user is doing on it, unless the sheet has another one by now. */
  private async refresh(): Promise<void> {
    this.due = undefined;
    try {
      if (!(await PlanSheetMeta.refreshPlan())) this.reload();
    } catch (failure) {
      logFailure('the open plan could not be read again', failure);
      this.due ??= 'refresh';
    }
  }

  /** Loads what the address names by now: it may have changed during the wait. */
  private load(): void {
    this.due = undefined;
    this.sheetId = RouteCommander.getKey('st');
    this.planId = RouteCommander.getKey('pl');
    this.stop();
    if (!this.planId) return this.fail('editor.wrongPlanId');
    Broadcast.trig(PlanEditorEvents.onPlanStartLoading, this.planId);
    PlanSheetMeta.loadPlan(this.planId, this.sheetId, (sheetId) => {
      this.sheetId = sheetId;
    });
    Broadcast.trig(PlanEditorEvents.onStart);
  }

  private stop(): void {
    PlanSheetMeta.stopLoad();
    Broadcast.trig(PlanEditorEvents.onStop);
  }

  /** The user can still choose among `sheets`: without a connection, only some may be on the phone. */
  private fail(failure: unknown, sheets?: readonly Sheet[]): void {
    this.preventStop();
    EditorState.setSheets(sheets);
    // The app notices a lost connection only some seconds after it has failed a load.
    if (!OnlineCheck.isOnline() || this.due !== 'load') this.due = 'reconnect';
    Broadcast.trig(PlanEditorEvents.onError, failure);
  }

  /** The plan may have been moved or removed, or be out of the user's reach now. */
  private async checkPlan(): Promise<void> {
    const { planId } = this;
    if (!planId) return;
    ViewerToolsAclUpdate();
    if (this.isCheckDue) return;
    this.isCheckDue = true;
    // The cache may empty itself on the same event, after this listener, and a phone that was away hears of many plans
    // at once.
    await Promise.resolve();
    this.isCheckDue = false;
    try {
      const plan = await DomainContextProvider.queryByType(ObjectType.PLAN).getById(planId);
      if (planId !== this.planId) return;
      if (plan) return this.followMove(plan);
      // Not "deleted": the user has not seen it yet, and may only lack the right.
      if (!EditorState.getCurrentPlan()) {
        Broadcast.trig(PlanLoaderEvents.onLoadError, 'plan-loader.no-plan-data');
        return;
      }
      this.preventStop();
      Broadcast.trig(PlanEditorEvents.onPlanDeleted);
    } catch (failure) {
      logFailure('the open plan could not be checked', failure);
      ViewerToolsAclUpdate();
    }
  }

  /**
   * Pins and annotations are stored below the path of the sheet. The list of sheets is compared, because each load
   * reads it anew: the open sheet may come from a cache, and would be refreshed at every event.
   */
  private followMove(plan: Plan): void {
    const sheet = EditorState.getCurrentSheets()?.[0];
    if (!sheet || sheet.ancestry === PathUtils.getEntityPath(plan)) return;
    this.due ??= 'refresh';
    if (!EditorHelper.isEditorClosed()) this.proceed();
  }

  private updatePlan(changes: ItemChanges<'plan'>): void {
    const plan = EditorState.getCurrentPlan();
    if (!plan || changes.id !== plan.id) return;
    EntityMapper.updateFields(plan, changes);
    this.due ??= 'refresh';
    Broadcast.trig(PlanEditorEvents.onPlanNameChanged);
  }

  private updateSheets(update: ChangesOrIds<'sheet'>): void {
    if (isItemChanges(update)) {
      if (this.isNewDrawing(update)) return this.reload();
      this.updateSheet(update);
      // A phone's copy may not have known of the change yet when the list of sheets was read from it into the store.
      const listed = EditorState.getCurrentSheets()?.find(({ id }) => id === update.id);
      if (listed) SheetCollection.updateItem({ id: listed.id, name: listed.name, options: listed.options });
      return;
    }
    for (const id of Object.keys(update ?? {})) {
      const stored = SheetCollection.getItemById(id);
      if (stored) this.updateSheet(stored as ItemChanges<'sheet'>);
    }
  }

  /**
   * A busy phone may hear that a new version is ready before it hears of its drawings. While these are being made, that
   * is still to come.
   */
  private isNewDrawing({ id, urlConverted }: ItemChanges<'sheet'>): boolean {
    const isBeingMade = EditorState.getCurrentPlan()?.status === PlanStatus.UPDATE;
    const isOther = Boolean(urlConverted) && urlConverted !== EditorState.getCurrentSheet()?.urlConverted;
    return id === this.sheetId && isOther && !isBeingMade;
  }

  private updateSheet({ id, name, options }: ItemChanges<'sheet'>): void {
    const open = EditorState.getCurrentSheet();
    const listed = EditorState.getCurrentSheets()?.find((sheet) => sheet.id === id);
    for (const sheet of new Set([open?.id === id ? open : undefined, listed])) {
      if (!sheet) continue;
      if (name) sheet.name = name;
      if (options && Object.keys(options).length) sheet.options = { ...sheet.options, ...options };
    }
    if (open?.id === id && options && Object.keys(options).length) Broadcast.trig(PlanEditorEvents.onSettingsChanged);
    if (listed && name) Broadcast.trig(PlanEditorEvents.onSheetNameChanged, { id, name });
  }
}

export const EditorStory = new EditorStoryClass();
