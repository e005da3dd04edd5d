import { Broadcast } from '~/kernel/base/Broadcast';
import { FileApi } from '~/kernel/device/files/FileApi';
import { notify } from '~/kernel/ports/notify';
import { translate } from '~/i18n/translate';
import { ANNOTATION_CONST } from '~/entities/annotation/ANNOTATION_CONST';
import { TaskConst } from '~/entities/task/TaskConst';
import type { Elements } from '~/page-framework/dom/dom';
import { kvclick } from '~/page-framework/dom/kvclick';
import { onTap } from '~/page-framework/dom/onTap';
import type { ScopeWatcher } from '~/page-framework/dom/ScopeWatcher';
import { watchScope } from '~/page-framework/dom/watchScope';
import { BasePopupPageClass } from '~/page-framework/pages/BasePopupPageClass';
import { BIM_EXTENSIONS } from '~/vocabulary/BIM_EXTENSIONS';
import { EditorViewEvents } from '~/vocabulary/events/plans/EditorViewEvents';
import { PageLayersEvents } from '~/vocabulary/events/plans/PageLayersEvents';
import { PlanEditorEvents } from '~/vocabulary/events/plans/PlanEditorEvents';
import { PlanLoaderEvents } from '~/vocabulary/events/plans/PlanLoaderEvents';
import { TaskState } from '~/vocabulary/TaskState';
import { EditorState } from '../EditorState';
import { Viewer } from '../Viewer';
import { isLayerList, type LayerList, layerLists, type LayerRow, makeLayerRows } from './layerLists';

const ALL_VISIBLE = 'hide-all-btn-show';
const LISTS = Object.keys(layerLists) as LayerList[];
const { allLayersVisibled, layerVisibleChanged, showAll, hideAll } = PageLayersEvents;

/** Shows and hides the layers of the open sheet. */
export class LayersPopupClass extends BasePopupPageClass {
  private readonly scope = {
    chunks: [] as LayerRow[],
    taskLayers: [] as LayerRow[],
    annoLayers: [] as LayerRow[],
    objectLayers: [] as LayerRow[],
    isBimPlan: false,
  };
  private binding?: ScopeWatcher;
  private areAllVisible = true;

  constructor() {
    super({
      id: 'layers',
      key: 'layers',
      viewId: 'editor/layers',
      weight: 101,
      parentPageId: 'editor',
      closeByClick: true,
      overflow: true,
      fixAsChild: true,
    });
    Broadcast.on(PlanLoaderEvents.onSheetFiguresAdded, () => this.onNewSheet());
    Broadcast.on(PlanEditorEvents.onStop, () => this.fill());
    Broadcast.on(EditorViewEvents.beforeSetViewToTask, (taskId) => this.showLayerOf(taskId));
  }

  override prepareDomContent(content: Elements): void {
    this.binding?.destroy();
    this.binding = watchScope(content, this.scope);
    content.toggleClass(ALL_VISIBLE, this.areAllVisible);
    onTap(content, 'btn-close', () => this.closePopup());
    onTap(content, 'show-all', () => this.switchAll(true));
    onTap(content, 'hide-all', () => this.switchAll(false));
    onTap(content, 'arrow-right', (hit) => {
      const block = hit.closest('.item');
      block.attr('data-collapsed', block.attr('data-collapsed') ? '' : 'true');
    });
    onTap(content, 'eye', (hit) => {
      const list = hit.attr('data-group');
      const row = isLayerList(list) && this.scope[list].find(({ name }) => name === hit.attr('data-name'));
      if (isLayerList(list) && row) this.switchLayer(list, row, !row.visible);
      kvclick.allowNext();
    });
  }

  override onShow(): void {
    Viewer.hideTooltips();
    this.fill();
  }

  /**
   * Verified tasks are done with: every sheet begins without them. Marks are shown again: the badge, which is always
   * there for the hidden tasks, would not tell that marks are hidden as well.
   */
  private onNewSheet(): void {
    const layers = Viewer.getLayerManager();
    layers?.show([TaskConst.S_TYPE, ANNOTATION_CONST.TYPE]);
    layers?.hide(TaskConst.S_TYPE, TaskState.VERIFIED);
    this.fill();
    this.report();
  }

  private fill(): void {
    const layers = Viewer.getLayerManager();
    if (!layers) return;
    for (const list of LISTS) this.scope[list] = makeLayerRows(list, layers);
    const extension = FileApi.getExtension(EditorState.getCurrentPlan()?.originalFileName ?? '').toLowerCase();
    this.scope.isBimPlan = BIM_EXTENSIONS.includes(extension);
  }

  private switchAll(isVisible: boolean): void {
    const layers = Viewer.getLayerManager();
    if (isVisible) layers?.show();
    else layers?.hide();
    for (const row of LISTS.flatMap((list) => this.scope[list])) row.visible = isVisible;
    Broadcast.trig(isVisible ? showAll : hideAll);
    this.report();
  }

  private switchLayer(list: LayerList, row: LayerRow, isVisible: boolean): void {
    const layers = Viewer.getLayerManager();
    const { group } = layerLists[list];
    if (isVisible) layers?.show(group, row.name);
    else layers?.hide(group, row.name);
    row.visible = isVisible;
    this.report();
    Broadcast.trig(layerVisibleChanged, { group: list, layer: row.name, state: isVisible });
  }

  private report(): void {
    this.areAllVisible = Viewer.getLayerManager()?.isAllLayersInOneState(false) ?? true;
    this.content?.toggleClass(ALL_VISIBLE, this.areAllVisible);
    Broadcast.trig(allLayersVisibled, this.areAllVisible);
  }

  /** The view is about to go to this task, which must be seen then. */
  private showLayerOf(taskId: string): void {
    const pin = Viewer.getEngine()?.api.getElementById(taskId);
    if (pin?.propLayerGroup() !== TaskConst.S_TYPE) return;
    const row = this.scope.taskLayers.find(({ name }) => name === pin.propLayerNameFull());
    if (row?.visible && !pin.canDraw()) notify('info', 'editor.layers.taskFiltered');
    if (!row || row.visible) return;
    this.switchLayer('taskLayers', row, true);
    notify('info', translate.getTranslate('editor.layers.unVisibleInfo', translate.getTranslate(row.fullName)));
  }
}
