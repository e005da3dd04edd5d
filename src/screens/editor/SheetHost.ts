import { Broadcast } from '~/kernel/base/Broadcast';
import { notify } from '~/kernel/ports/notify';
import { StorageHelper } from '~/kernel/storage/StorageHelper';
import { latestOnly } from '~/kernel/values/latestOnly';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { translate } from '~/i18n/translate';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { OpenSession } from '~/server/session/OpenSession';
import type { StartOptions } from '~/drawing-core/engine/EngineConfig';
import { answerPrompt } from '~/drawing-core/editor/answerPrompt';
import type { PromptRequest } from '~/drawing-core/editor/FenpointPromptEventSender';
import type { Engine } from '~/drawing-core/engine/Engine';
import { HostEvents } from '~/drawing-core/engine/HostEvents';
import type { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import type { Sheet } from '~/entities/sheet/Sheet';
import type { SheetOptions } from '~/entities/sheet/SheetOptions';
import { FenpointEngine } from '~/viewer/fenPoint';
import { PlanSheetCacher } from '~/viewer/offline/PlanSheetCacher';
import { PlanEvents } from '~/viewer/PlanEvents';
import { translateTools } from '~/viewer/tools/translateTools';
import { AppColors } from '~/components/theme/colors/AppColors';
import { askName } from '~/page-framework/project/askName';
import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { SheetAnnotations } from './annotations/SheetAnnotations';
import { armBindTool } from './armBindTool';
import { BimObjects } from './bim/BimObjects';
import { TaskPins } from './pins/TaskPins';
import { toUnit } from './popups/toUnit';
import { SheetFigures } from './SheetFigures';
import { SheetGaps, type SheetPart } from './SheetGaps';
import type { ViewerCallbacks } from './Viewer';

const START_OPTIONS: Partial<StartOptions> = {
  tools: { defaultTool: 'move' },
  tooltip: { tools: { move: true, base: true } },
  useAutoClearSelection: true,
  usePriorityHover: true,
  // With an alpha of 55 %, so that the figure shows through.
  selectionStrokeColor: `${AppColors.DEFAULT_ACTIVE}8c`,
  // Most objects of a building are not seen until they are selected.
  bimObjectSelectionColor: AppColors.DEFAULT_ACTIVE,
  lineRatio: 3,
};

/** Layers that exist on every sheet, even if no object has their status yet. */
const LASTING_LAYERS = ['completed', 'accepted'];

/** What the app puts on a sheet. Its data is read while the sheet's files are loading. */
const guests = [SheetAnnotations, TaskPins, BimObjects] as const;

/** A finger can't type on the sheet itself. */
function askForText(request: PromptRequest, isCurrent: () => boolean): void {
  const answer = (text = '') => {
    // A new version of the plan has replaced the sheet under the popup.
    if (text.trim() && !isCurrent()) notify('error', 'editor.error.createError');
    answerPrompt(request, text);
  };
  askName({
    title: 'viewer.tools.anno-text',
    placeholder: 'viewer.textPlaceholder',
    callbackFunction: answer,
    onCancel: answer,
  });
}

/** Runs the plan engine for the editor. It is downloaded with the engine. */
export class SheetHostClass {
  private readonly runs = latestOnly();
  private isCurrent = (): boolean => false;
  private gaps?: SheetGaps;
  /** Whether everything that could be loaded is on the sheet. */
  isComplete = false;
  /** The phone has only the drawing of the version before. */
  isFormerVersion = false;
  private readonly drawing: SheetPart = { refill: () => this.completeDrawing() };

  constructor(readonly engine: Engine) {
    engine.bus.on(PlanEvents.unit.onAdded, (length) => this.askForLength(length));
    engine.api.on(HostEvents.textPrompt, (request) => {
      engine.api.trig(request.catchEv);
      askForText(request, this.isCurrent);
    });
    // The undo history is kept from one sheet to the next, but it holds what the user has drawn.
    Broadcast.on(CalverinEvents.onLogout, () => engine.history.clear());
    // For debugging in the browser's console.
    Object.assign(globalThis, { fenPoint: engine.api });
  }

  start(place: HTMLElement, sheet: Sheet, callbacks: ViewerCallbacks, withGuests: boolean): void {
    const { engine } = this;
    const isCurrent = (this.isCurrent = this.runs.next());
    engine.start({
      ...START_OPTIONS,
      el: place.querySelector<HTMLElement>('.fenpoint-container')!,
      indicators: { drawing: place.querySelector<HTMLElement>('.fenpoint-drawing-indicator')! },
    });
    this.translate();
    this.setMeasure(sheet.options);
    const former = PlanSheetCacher.getFormerFolder(sheet);
    const folders = [sheet.urlConverted, ...(former ? [former] : [])];
    if (!OnlineCheck.isOnline()) folders.reverse();
    const notice = place.querySelector('.sheet-gaps');
    const gaps = (this.gaps = new SheetGaps((isIncomplete) => {
      const keys = [this.isFormerVersion && 'viewer.formerVersion', isIncomplete && 'viewer.incomplete'];
      const texts = keys.flatMap((key) => (key ? translate.getTranslate(key) : []));
      if (notice) notice.textContent = texts.join('. ');
    }));
    if (withGuests) for (const guest of guests) guest.open(engine, sheet, gaps);
    const { NO_MANIFEST, NO_SHEET, NO_CHUNK, NO_IMAGE } = engine.loader.getCodes();
    // If the first folder cannot be loaded, the second may do: the connection was lost a moment ago, or an app that was
    // killed has forgotten that it has the new version and has removed the former one.
    const loadNext = () => {
      const folder = folders.shift();
      /** The code of the first file that this version lacks. */
      let missing: number | undefined;
      this.isFormerVersion = Boolean(former) && folder === former;
      engine.loader.startLoad({
        url: StorageHelper.toStorageUrl(folder ?? ''),
        loadPublish: false,
        loadAllChunks: true,
        // Over the drawing: walls would cover the outlines that show a status.
        loadObjectChunkFirst: false,
        useUnitScaleFromManifest: false,
        drawAfterAddFigures: false,
        onPrepared: (isFailed) => {
          if (!isFailed) engine.loader.loadLayersAndGroups();
          else if (isCurrent() && folders.length) loadNext();
        },
        onProgress: (percent) => isCurrent() && callbacks.onProgress(percent),
        onBeforeSetFigures: (figures) => this.registerLayers(figures),
        onFiguresAdded: () => {
          if (missing) notify('error', missing === NO_CHUNK ? 'viewer.error.noChunk' : 'viewer.error.noImage');
          void this.complete(isCurrent, callbacks, withGuests);
        },
        onError: (code) => {
          if (!isCurrent()) return;
          if (code === NO_MANIFEST && !folders.length) {
            callbacks.onError(OnlineCheck.isOnline() ? 'viewer.error.noManifest' : 'viewer.error.notOnDevice');
          }
          // The phone may have no more than the manifest of the new version. What that lacks is no gap of the former
          // one.
          if (code === NO_SHEET && folders.length) {
            gaps.drop(this.drawing);
            return loadNext();
          }
          if (code === NO_SHEET) callbacks.onError('viewer.error.noSheet');
          if (code !== NO_CHUNK && code !== NO_IMAGE) return;
          missing ??= code;
          gaps.add(this.drawing);
        },
      });
    };
    loadNext();
  }

  stop(): void {
    this.runs.drop();
    this.isComplete = this.isFormerVersion = false;
    this.gaps?.close();
    this.forgetLayers();
    if (this.engine.isStopped()) return;
    // Stores a text that the user is still typing: a colleague may have replaced the plan. After a logout it would be
    // the next user's.
    if (OpenSession.isOpen()) this.engine.tools.dropSelectedTool();
    for (const guest of guests) guest.close();
    this.engine.stop();
  }

  fillGaps(): void {
    this.gaps?.fill();
  }

  /** The sheet lies below another path now. What was read below the former one may lack something. */
  moveSheet(sheet: Sheet): void {
    const path = PathUtils.getEntityPath(sheet);
    SheetAnnotations.move(path);
    TaskPins.move(path);
    for (const guest of guests) void guest.refill();
  }

  setMeasure({ scale = 1, planUnits, displayUnits }: Partial<SheetOptions> = {}): void {
    this.engine.api.measureScale(scale, toUnit(planUnits), toUnit(displayUnits));
    if (!this.engine.isStopped()) this.engine.drawing.draw();
  }

  /**
   * Lets the user place a task that lies on no sheet. `onBound` is called if he has, while this sheet is still open.
   */
  armBinding(taskId: string, sheet: Sheet, onBound: () => void): Promise<boolean> {
    return armBindTool(this.engine, taskId, sheet, this.isCurrent, onBound);
  }

  filterTasks(): void {
    TaskPins.updateVisibleStates();
  }

  translate(): void {
    translateTools(this.engine);
  }

  /** The place has moved on the page, and may have another size. */
  remeasure(): void {
    if (!this.engine.isStopped()) this.engine.offset.checkResize();
  }

  /** The line is only a means to set the scale, so it stays on the sheet no longer than the sheet is open. */
  private askForLength(length: number): void {
    const line = this.engine.elements.getElements().at(-1)!;
    const remove = () => new SheetFigures(this.engine).remove([line.getId()]);
    PageInstanceStorage.requirePage('unit-scale').ask({ length, remove });
  }

  private async complete(isCurrent: () => boolean, callbacks: ViewerCallbacks, withGuests: boolean): Promise<void> {
    const { api } = this.engine;
    // The loader leaves the silent mode as soon as it has handed over.
    await Promise.resolve();
    if (!isCurrent()) return;
    api.silentMode(true);
    if (withGuests) await Promise.all(guests.map((guest) => guest.place()));
    if (!isCurrent()) return;
    try {
      callbacks.onFiguresAdded();
    } finally {
      api.silentMode(false);
    }
    this.isComplete = true;
    this.gaps?.open();
    api.redraw(() => isCurrent() && callbacks.onDone());
  }

  private async completeDrawing(): Promise<void> {
    const { isCurrent } = this;
    await this.engine.loader.loadMissing();
    // The new objects show no status yet.
    if (isCurrent()) await BimObjects.refill();
  }

  private forgetLayers(): void {
    const { layers, chunks } = this.engine;
    for (const group of [chunks.TYPE_DRAWN, chunks.TYPE_OBJECT]) {
      for (const name of layers.get().get(group)?.keys() ?? []) {
        if (!LASTING_LAYERS.includes(name)) layers.removeLayer(group, name);
      }
    }
  }

  /** The figures of a sheet name their layers, but the engine lists only registered ones. */
  private registerLayers(figures: readonly BasePartClass[]): void {
    const { layers } = this.engine;
    const names = new Map<string, Set<string>>();
    for (const figure of figures) {
      const known = names.get(figure.layerGroup);
      if (known) known.add(figure.layerName);
      else names.set(figure.layerGroup, new Set([figure.layerName]));
    }
    for (const [group, ofGroup] of names) for (const name of ofGroup) layers.addLayer(group, name);
    if (!this.isComplete) return;
    // These figures have come late, and the user may have hidden their layers.
    for (const figure of figures) {
      if (!layers.isLayerVisible(figure.layerGroup, String(figure.layerName))) figure.propVisible(false);
    }
  }
}

export const SheetHost = new SheetHostClass(FenpointEngine);
