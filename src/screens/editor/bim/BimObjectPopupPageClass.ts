/*
 * Shows one object of the building in a popup over the editor: its properties by category, a
 * status to choose, and the tasks about it. The address says which object it is, and the data come
 * from the figure in the viewer, so refresh() can do its work only when plan, sheet and viewer are
 * there. It runs when the page is shown and again when a sheet has finished loading. A chosen
 * status goes through BimObjects, and the page then takes over what the figure has.
 */
import { Broadcast } from '~/kernel/base/Broadcast';
import { onEvents } from '~/kernel/base/onEvents';
import { whileShown } from '~/kernel/base/whileShown';
import { AppConfig } from '~/kernel/config/AppConfig';
import { getOrCreate } from '~/kernel/values/getOrCreate';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { latestOnly } from '~/kernel/values/latestOnly';
import { showFailure } from '~/server/rest/failures/showFailure';
import type { ObjectRecord } from '~/drawing-core/sheet/SheetManifest';
import type { BimObjectStatus } from '~/entities/bim-object/BimObjectStatus';
import type { Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import type { ScopeWatcher } from '~/page-framework/dom/ScopeWatcher';
import { watchScope } from '~/page-framework/dom/watchScope';
import { BackClick } from '~/page-framework/pages/BackClick';
import { BasePopupPageClass } from '~/page-framework/pages/BasePopupPageClass';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import type { FenpointAnnotationObjectClass } from '~/viewer/bim/FenpointAnnotationObjectClass';
import { BimObjectEvents } from '~/vocabulary/events/entities/BimObjectEvents';
import { PlanEditorEvents } from '~/vocabulary/events/plans/PlanEditorEvents';
import { PlanLoaderEvents } from '~/vocabulary/events/plans/PlanLoaderEvents';
import { OpenEditTask } from '../../tasks/dialog/OpenEditTask';
import { createTaskSections } from '../../tasks/list/createTaskSections';
import { RemarksListClass } from '../../tasks/list/RemarksListClass';
import { TaskListViewModel } from '../../tasks/list/TaskListViewModel';
import { EditorState } from '../EditorState';
import { Viewer } from '../Viewer';
import { BimStatusSelectClass } from './BimStatusSelectClass';

const ID = 'bim-object';
const OBJECT_KEY = 'bObj';
const TASKS_KEY = 'show-tasks';

interface Fact {
  name: string;
  value: string;
}

/**
 * Facts of one category come together even if they lie apart: Width (Size), Rating (Fire), Height
 * (Size) gives Size with Width and Height, then Fire with Rating. A property without a category is
 * left out, and an object without properties gives [].
 */
function groupByCategory(properties: ObjectRecord['properties'] = []): { name: string; items: Fact[] }[] {
  const groups: Record<string, Fact[]> = {};
  for (const { category, name, value } of properties) {
    if (category) getOrCreate(groups, category, []).push({ name, value });
  }
  return Object.entries(groups).map(([name, items]) => ({ name, items }));
}

/** The tasks about the object that the address names, on its plan. */
function makeTaskList(): RemarksListClass {
  const sections = createTaskSections({
    // A function here and a getter below, because the list is made once, together with the page.
    // Plain values would stay at the plan and object of that moment.
    place: async () => PathUtils.getEntityPath(EditorState.getCurrentPlan()),
    conditions: {
      get objectId() {
        return RouteCommander.getKey(OBJECT_KEY) ?? '';
      },
    },
    loggerPrefix: 'bim-remarks',
  });
  const list = new RemarksListClass(new TaskListViewModel(sections, { onSelectItem: (id) => OpenEditTask(id) }));
  list.init({
    search: true,
    controlPanel: false,
    showPopupFilters: false,
    showReportBlock: false,
    useFilters: false,
    isPartOfPlace: true,
    // Narrower than `place`: the list covers the whole plan, but the current parent is the open
    // sheet.
    getCurrentParentId: () => EditorState.getCurrentSheetId(),
  });
  return list;
}

/** An object of the building: its properties, its status, and the tasks about it. */
export class BimObjectPopupPageClass extends BasePopupPageClass {
  /**
   * One object for the life of the page, changed in place, because watchScope() ties the markup to
   * it.
   */
  private readonly scope = {
    title: '',
    state: 'loading',
    categories: [] as ReturnType<typeof groupByCategory>,
    statusAcceptedDate: '' as number | string,
    statusCompletedDate: '' as number | string,
  };
  private readonly select = new BimStatusSelectClass();
  private readonly writes = latestOnly();
  /**
   * The first event fills a page that was shown before its sheet was loaded. The second comes from
   * BimObjects after it has taken over a status that was changed elsewhere.
   */
  private readonly subscriptions = whileShown(() => [
    onEvents([PlanLoaderEvents.onSheetFinish, BimObjectEvents.onDoneLocalProcessed], () => this.refresh()),
  ]);
  private readonly tasks = makeTaskList();
  private watcher?: ScopeWatcher;

  constructor() {
    super({
      id: ID,
      key: ID,
      viewId: `editor/${ID}`,
      weight: 26,
      parentPageId: 'editor',
      closeByClick: false,
      overflow: true,
    });
    this.select.init({ onSelect: (status) => void this.changeStatus(status) });
    // Without this, the next visit would begin with the title and properties of the former object.
    Broadcast.on(PlanEditorEvents.onStop, () => {
      Object.assign(this.scope, { state: 'loading', title: '', categories: [] });
    });
  }

  /**
   * Without an object in the address there is nothing to show, so the page stays shut.
   */
  override hasAccess(): boolean {
    return Boolean(RouteCommander.getKey(OBJECT_KEY));
  }

  override prepareDomContent(content: Elements): void {
    // The content may be prepared again, and the former watcher would go on serving the old
    // markup.
    this.watcher?.destroy();
    this.watcher = watchScope(content, this.scope);
    this.select.prepareContent(content.find('.select-bim-status'));
    this.tasks.prepareContent(content.find('.switch-place-tasks'));
    content.find('.bim-statuses').toggleClass('tq-hide', !AppConfig.features.bimStatuses);
    // Names the object and the tab as well as the page itself, since all three keys stand in the
    // address for this popup.
    onTap(content, 'btn-close', () => BackClick.backPopupPage({ [ID]: true, [TASKS_KEY]: true, [OBJECT_KEY]: true }));
    onTap(content, 'tab-item', (tab) => this.openTab(String(tab.data('switch'))));
    this.openTab('switch-place-props');
  }

  override onShow(): void {
    // Opens the tasks only if the address asks for them. Without the key the tab is left as it is,
    // which is the properties after the content has been prepared.
    if (RouteCommander.isExist(TASKS_KEY)) this.openTab('switch-place-tasks');
    this.refresh();
    this.tasks.onShow();
    this.select.onShow();
    this.subscriptions.onShow();
  }

  override onHide(): void {
    this.subscriptions.onHide();
    this.tasks.onHide();
    // A status that is still being stored goes on, but its end no longer touches the select.
    this.writes.drop();
  }

  /**
   * A tab names its part in `data-switch`, and the part carries the same name as a class. Before
   * there is any content, both loops have nothing to do.
   */
  private openTab(place: string): void {
    for (const tab of this.content?.find('.tab-item') ?? []) {
      const isOpen = tab.dataset.switch === place;
      tab.classList.toggle('active', isOpen);
      tab.ariaSelected = String(isOpen);
    }
    for (const part of this.content?.find('.switch-place') ?? []) part.hidden = !part.classList.contains(place);
  }

  /**
   * Looked up anew each time and not kept, as the figure changes with the address and the sheet.
   * Undefined if the viewer has no engine or the sheet has no such element.
   */
  private getObject(): FenpointAnnotationObjectClass | undefined {
    const part = Viewer.getEngine()?.api.getElementById(RouteCommander.getKey(OBJECT_KEY) ?? '');
    return part as FenpointAnnotationObjectClass | undefined;
  }

  private refresh(): void {
    // Leaves the state at "loading" on a first visit; the sheet's finish event calls this again.
    if (!EditorState.getCurrentPlan() || !EditorState.getCurrentSheet() || !Viewer.isStarted()) return;
    const object = this.getObject();
    const record = object?.data() as ObjectRecord | undefined;
    // Also set when the sheet has no such object: the page then shows an empty title and no
    // categories instead of loading for ever.
    this.scope.state = 'done';
    this.scope.title = record?.name ?? '';
    this.scope.categories = groupByCategory(record?.properties);
    this.showStatus();
    void this.tasks.updateList();
  }

  /** Shows the status that the object has on the sheet. */
  private showStatus(): void {
    const object = this.getObject();
    this.select.setStatus(object?.status);
    this.scope.statusAcceptedDate = object?.statusAcceptedDate ?? '';
    this.scope.statusCompletedDate = object?.statusCompletedDate ?? '';
  }

  private async changeStatus(status: BimObjectStatus): Promise<void> {
    // Read before the waits, because the address may name another object by the time the write
    // begins.
    const id = RouteCommander.getKey(OBJECT_KEY)!;
    // If "accepted" and then "completed" are chosen quickly, the end of the first write must not
    // set the select back while the second is under way. Only the latest choice leads to
    // showStatus().
    const isNewest = this.writes.next();
    try {
      // `BimObjects` is loaded by now, together with the engine.
      const { BimObjects } = await import('./BimObjects');
      await BimObjects.setStatus(id, status);
    } catch (failure) {
      showFailure(failure);
    }
    // After a refusal this brings the former status back.
    if (isNewest()) this.showStatus();
  }
}
