import { Broadcast } from '~/kernel/base/Broadcast';
import type { Release } from '~/kernel/base/Release';
import type { LayerManager } from '~/drawing-core/elements/LayerManager';
import type { Sheet } from '~/entities/sheet/Sheet';
import { dom, type Elements } from '~/page-framework/dom/dom';
import { Templater } from '~/page-framework/dom/Templater';
import { loadScreen } from '~/components/root/loadScreen';
import { TranslateEvents } from '~/vocabulary/events/TranslateEvents';
import type { SheetHostClass } from './SheetHost';

export interface ViewerCallbacks {
  onProgress(percent: number): void;
  /** The drawing, its tasks and its annotations are in, and nothing is painted yet. */
  onFiguresAdded(): void;
  onDone(): void;
  /** Ends the run. The failure is for the user: a text or its key. */
  onError(failure: unknown): void;
}

/** Shows what is around a pin. Fitting the pin itself into the view would leave nothing to recognise the place by. */
const FOCUS_PERCENT = 100;

/**
 * The plan editor's access to the drawing engine. The engine is a large download, which begins with the first plan;
 * until then the calls are remembered or do nothing.
 */
export class ViewerClass {
  private host?: SheetHostClass;
  private endRun?: Release;
  private readonly visibleTools = new Map<string, boolean>();
  private area?: Elements;
  private isRunning = false;
  private canResize = true;

  constructor(private readonly loadHost = async () => (await import('./SheetHost')).SheetHost) {}

  install(): void {
    Broadcast.on(TranslateEvents.onLangSet, () => this.host?.translate());
  }

  /** Begins the download of the engine, beside the requests for the plan. If it fails, `startEngine` repeats it. */
  preload(): void {
    this.loadHost().catch(() => {});
  }

  /** Moves the drawing, which may be running, into an element of the page. */
  setDOMContent(place: Elements): void {
    place.empty().append(this.getArea());
    this.host?.remeasure();
  }

  isStarted = (): boolean => this.isRunning;

  /** No callback of an earlier run is called after this. */
  startEngine(sheet: Sheet, callbacks: ViewerCallbacks, options: { initFigures?: boolean } = {}): void {
    this.stopEngine();
    this.isRunning = true;
    this.endRun = loadScreen(
      async () => (this.host ??= await this.prepare()),
      (host) => {
        host.start(this.getArea()[0]!, sheet, callbacks, Boolean(options.initFigures));
        return () => host.stop();
      },
    );
  }

  /** Whether everything that could be loaded is on the sheet. */
  isComplete = (): boolean => this.isRunning && Boolean(this.host?.isComplete);

  isFormerVersion = (): boolean => this.isRunning && Boolean(this.host?.isFormerVersion);

  /** Reads again what the open sheet lacks. */
  fillGaps(): void {
    if (this.isComplete()) this.host!.fillGaps();
  }

  /** The open sheet lies below another path now. */
  moveSheet(sheet: Sheet): void {
    this.host!.moveSheet(sheet);
  }

  stopEngine(): void {
    this.isRunning = false;
    this.endRun?.();
    this.endRun = undefined;
  }

  updateMeasure(sheet?: Sheet): void {
    if (this.isRunning) this.host?.setMeasure(sheet?.options);
  }

  /** Applies the task filters to the pins. */
  updateVisibleStates(_isFirst?: boolean): void {
    if (this.isRunning) this.host?.filterTasks();
  }

  fitToScreen(): void {
    this.getEngine()?.api.fitToScreen();
  }

  /**
   * Brings a pin to the middle of the view. Returns false, without a change of the view, if it is not on the sheet or
   * hidden.
   */
  focusElement = (id: string): boolean => this.getEngine()?.api.focusElement(id, FOCUS_PERCENT) ?? false;

  /** Whether the drawing follows the size of its place. */
  resize(isOn: boolean): void {
    this.canResize = isOn;
    if (isOn) this.host?.engine.api.enableResize();
    else this.host?.engine.api.disableResize();
  }

  setDefaultState(): void {
    this.getEngine()?.api.setDefaultState();
  }

  hideTooltips(): void {
    this.getEngine()?.api.hideTooltips();
  }

  getLayerManager = (): LayerManager | undefined => this.host?.engine.layers;

  /** The engine, while a sheet is open. */
  getEngine = () => (this.isRunning && !this.host?.engine.isStopped() ? this.host?.engine : undefined);

  /** Shows or hides the button of a tool or of a group of tools. Holds for later sheets too. */
  visibleTool(name: string, isVisible: boolean): void {
    this.visibleTools.set(name, isVisible);
    this.host?.engine.tools.getTool(name)?.visible(isVisible);
  }

  /** Lets the user place a task that lies on no sheet. Resolves to false if that is not possible. */
  async armBinding(taskId: string, sheet: Sheet, onBound: () => void): Promise<boolean> {
    return this.getEngine() ? this.host!.armBinding(taskId, sheet, onBound) : false;
  }

  private async prepare(): Promise<SheetHostClass> {
    const host = await this.loadHost();
    for (const [name, isVisible] of this.visibleTools) host.engine.tools.getTool(name)?.visible(isVisible);
    if (!this.canResize) host.engine.api.disableResize();
    return host;
  }

  private getArea(): Elements {
    return (this.area ??= dom.parse(Templater.translate(Templater.get('editor/pane-draw')!)).first());
  }
}

export const Viewer = new ViewerClass();
