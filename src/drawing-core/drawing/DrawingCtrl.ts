import type { Engine } from '../engine/Engine';
import { EngineEvents } from '../engine/EngineEvents';
import { SlicedWork } from '../engine/SlicedWork';
import type { BasePartClass } from '../parts/BasePartClass';
import type { Box } from '../parts/Box';
import type { Point } from '../parts/FigureData';
import { DomHelper } from '../utils/DomHelper';
import { getPaperContext } from '../view/getPaperContext';
import { SheetTiles } from './SheetTiles';

/** The browser defers painting. Unless it is forced, it does it all in the middle of the next gesture. */
const FIGURES_PER_PAINT = 200;

/** Draws the figures, in time slices so that the page stays responsive. */
export class DrawingCtrl {
  private readonly work = new SlicedWork();
  private readonly tiles: SheetTiles;
  private waiting: { done: () => void; dropped?: () => void }[] = [];
  private isForced = true;
  private isSilent = false;
  private readonly broken = new WeakSet<BasePartClass>();
  private hoverFunction = (part: BasePartClass): void => part.onHover();

  constructor(private readonly engine: Engine) {
    this.tiles = new SheetTiles(engine);
  }

  start(): void {
    this.isForced = true;
    this.engine.bus.on(EngineEvents.offset.resize, '.drawing-ctrl', () => {
      // Resizing has cleared the canvases, so the tiles that are already painted are restored at once.
      this.compose();
      this.keep();
      this.draw();
    });
  }

  /** The pending `done` callbacks are dropped, so that they are not called after the next start. */
  stop(): void {
    this.engine.bus.off('.drawing-ctrl');
    this.stopDrawing();
    this.tiles.free();
    // Later, because a callback that throws must not stop the other components from stopping.
    for (const { dropped } of this.waiting) if (dropped) queueMicrotask(dropped);
    this.waiting = [];
    this.isSilent = false;
  }

  /** Redraws everything, and calls `done` at the end, or `dropped` if the engine is stopped before. */
  redraw(done?: () => void, dropped?: () => void): void {
    if (!this.isSilent) this.isForced = true;
    this.draw(done, dropped);
  }

  /**
   * Draws what is new in the view, and the added figures, and calls `done` at the end. During a gesture that is the
   * drawing at its end.
   */
  draw(done?: () => void, dropped?: () => void): void {
    if (this.isSilent || this.engine.isStopped()) return done?.();
    if (done) this.waiting.push({ done, dropped });
    if (this.engine.gesture.isInHand()) return;
    this.engine.bus.trig(EngineEvents.drawing.startDrawing);
    this.showLoad();
    this.work.start(this.paint());
  }

  /** The next drawing has to draw everything anew. */
  force(): void {
    this.isForced = true;
  }

  isDrawing(): boolean {
    return this.work.isWorking() && !this.isSilent;
  }

  stopDrawing(): void {
    this.work.stop();
    this.hideLoad();
  }

  /** Gets or sets the mode in which nothing is drawn, used while the figures are being replaced. */
  silentMode(isSilent = this.isSilent): boolean {
    this.isSilent = isSilent;
    return isSilent;
  }

  /** Empties the picture. */
  drop(): void {
    this.stopDrawing();
    this.isForced = true;
    this.engine.canvas.clearAll();
  }

  /** Invalidates the tiles under a figure that changes. Added figures are in no tile: they are always repainted. */
  forget(part: BasePartClass): void {
    if (!this.engine.elements.isAdded(part)) this.tiles.dropAround(part);
  }

  /** The figures that may lie in a box, in drawing order: the sheet's figures that touch it, and all added ones. */
  getPartsAround(box: Box): BasePartClass[] {
    const { elements } = this.engine;
    // Until a forced drawing has begun, the tiles may still index the figures of another sheet.
    if (this.isForced) return [...elements.getElements()];
    return this.tiles.find(box).concat(elements.getElements().slice(elements.getSheetLength()));
  }

  /**
   * Replaces the overlay on the finished drawing with what `paint` draws. If it returns false, the display is
   * unchanged.
   */
  drawForeground(paint?: () => unknown): void {
    const { canvas, gesture } = this.engine;
    if (this.engine.isStopped() || this.isDrawing() || gesture.isWorking()) return;
    canvas.drawBgToBuffer();
    if (paint?.() !== false) canvas.drawBufferToDisplay();
  }

  drawHoverSelection(withHover = false): void {
    this.drawForeground(() => {
      if (withHover) for (const part of this.getShownHovers()) this.onElementHover(part);
      for (const part of this.engine.selection.getSelected()) this.guard(part, () => part.drawSelection());
    });
  }

  drawHover(): void {
    this.drawHoverSelection(true);
  }

  drawSelection(): void {
    this.drawHoverSelection();
  }

  /** Replaces how a hovered figure is shown. */
  controlHoverElement(show: (part: BasePartClass) => void): void {
    this.hoverFunction = show;
  }

  onElementHover(part: BasePartClass): void {
    if (!part.isAccessSelect()) this.guard(part, () => this.hoverFunction(part));
  }

  doMoveStart(x?: number, y?: number): void {
    this.work.stop();
    this.engine.gesture.doMoveStart(x, y);
  }

  doMove(x?: number, y?: number): void {
    this.engine.gesture.doMove(x, y);
  }

  doMoveStop(): void {
    this.engine.gesture.doMoveStop();
  }

  doScaleStart(): void {
    this.work.stop();
    this.engine.gesture.doScaleStart();
  }

  doScale(value?: number, x?: number, y?: number): void {
    this.engine.gesture.doScale(value, x, y);
  }

  doScaleStop(): void {
    this.engine.gesture.doScaleStop();
  }

  showLoad(): void {
    this.showDrawing(true);
  }

  hideLoad(): void {
    this.showDrawing(false);
  }

  showDrawing(isShown: boolean): void {
    const indicator = this.engine.config.indicators?.drawing;
    if (indicator) DomHelper[isShown ? 'show' : 'hide'](indicator);
  }

  /** Catches an error while painting a figure, so that the others are still drawn. Logs it once per figure. */
  guard(part: BasePartClass, paint: () => void): void {
    try {
      paint();
    } catch (failure) {
      this.engine.canvas.resetTransform();
      if (!this.broken.has(part))
        this.engine.log('drawing-ctrl').error('a figure cannot be drawn', part.getId(), failure);
      this.broken.add(part);
    }
  }

  /** Paints the whole model on a canvas of its own. */
  paintModel(zoom: number): HTMLCanvasElement {
    const { minx, miny, w, h } = this.engine.canvas.getModelBox();
    const size = { width: Math.max(1, Math.ceil(w * zoom)), height: Math.max(1, Math.ceil(h * zoom)) };
    return this.paintPicture(size, { zoom, x: -minx * zoom, y: -miny * zoom });
  }

  /**
   * Paints all figures on a new canvas, with the plan's origin at (x, y). This includes a figure that is being edited,
   * which on the screen is drawn by the editor.
   */
  paintPicture(size: { width: number; height: number }, view: Point & { zoom: number }): HTMLCanvasElement {
    const { canvas, elements } = this.engine;
    const ctx = getPaperContext();
    Object.assign(ctx.canvas, size);
    canvas.clear(ctx);
    canvas.paintOn(ctx, view, () => {
      for (const part of elements.getElements()) {
        if (part.canDraw() || part.isAccessEdit()) this.guard(part, () => part.drawHoverOverflow());
      }
    });
    return ctx.canvas;
  }

  private *paint(): Generator<void> {
    const { elements } = this.engine;
    if (this.isForced) {
      elements.reindexElements();
      this.tiles.drop();
    }
    this.isForced = false;
    yield* this.tiles.paint(() => elements.getSheetElements());
    this.compose();
    const parts = elements.getElements();
    // The list may grow meanwhile: what is added then is painted, too.
    for (let index = elements.getSheetLength(); index < parts.length; index++) {
      const part = parts[index]!;
      this.guard(part, () => part.predraw());
      if (index % FIGURES_PER_PAINT) continue;
      this.engine.canvas.paintNow();
      yield;
    }
    this.engine.canvas.paintNow();
    yield;
    this.finish();
  }

  private compose(): void {
    const { canvas } = this.engine;
    canvas.clearBuffer();
    this.tiles.copyTo(canvas.buffCtx);
    canvas.applyView();
  }

  private keep(): void {
    this.engine.canvas.drawBufferToBg();
    this.engine.canvas.bgToDisplay();
  }

  private finish(): void {
    this.stopDrawing();
    this.keep();
    const { waiting } = this;
    this.waiting = [];
    this.engine.bus.trig(EngineEvents.drawing.endDrawing);
    for (const { done } of waiting) {
      try {
        done();
      } catch (failure) {
        // One host's mistake must not keep the others waiting.
        reportError(failure);
      }
    }
    this.drawSelection();
  }

  private getShownHovers(): readonly BasePartClass[] {
    const hovered = this.engine.hover.getHovered();
    if (!this.engine.config.usePriorityHover || !hovered.length) return hovered;
    return [hovered.reduce((best, part) => (part.propPriorityHover() > best.propPriorityHover() ? part : best))];
  }
}
