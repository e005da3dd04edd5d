import type { Engine } from '../engine/Engine';
import { EngineEvents } from '../engine/EngineEvents';
import { HoldOver } from '../engine/HoldOver';

/** The map's size, as a fraction of the view's width and height. */
const SHARE = 0.3;

/** The whole sheet in a corner of the view, with a frame around what is shown. */
export class MiniMap {
  private readonly container = document.createElement('div');
  private readonly border = document.createElement('div');
  private image: HTMLCanvasElement | undefined;
  private zoom = 0;

  constructor(private readonly engine: Engine) {
    this.container.className = 'fenpoint-mini-map-container';
    this.border.className = 'fenpoint-mini-map-border';
  }

  start(): void {
    if (this.engine.config.showMiniMap) this.showMiniMap();
  }

  stop(): void {
    this.hideMiniMap();
  }

  showMiniMap(): void {
    const { bus, dom } = this.engine;
    this.hideMiniMap();
    dom.getBaseElement().append(this.container);
    bus.on([EngineEvents.mouse.tapmove, EngineEvents.scale.onUpdated], '.mini-map', () => this.placeFrame());
    bus.on(Object.values(EngineEvents.drawing), '.mini-map', () => this.placeFrame());
    bus.on(EngineEvents.offset.resize, '.mini-map', () => this.paint());
  }

  hideMiniMap(): void {
    this.engine.bus.off('.mini-map');
    this.container.remove();
    if (this.image) this.image.width = this.image.height = 0;
    this.image = undefined;
  }

  /** Fits the whole sheet into the view, then paints the map from the current figures. */
  drawMiniMap(): HoldOver {
    const drawn = new HoldOver();
    const { engine } = this;
    engine.api.fitToScreen().then(() => {
      if (!engine.isStopped()) this.paint();
      drawn.resolve();
    });
    return drawn;
  }

  private paint(): void {
    const { canvas, scale, offset, drawing } = this.engine;
    const { w, h } = canvas.getModelBox();
    this.zoom = scale.calcMinScale(SHARE * offset.width, SHARE * offset.height, w, h);
    if (!this.zoom) return;
    this.image = drawing.paintModel(this.zoom);
    this.image.className = 'fenpoint-mini-map-image';
    this.container.replaceChildren(this.image, this.border);
    this.placeFrame();
  }

  private placeFrame(): void {
    const { minx, miny } = this.engine.canvas.getModelBox();
    const view = this.engine.canvas.bbox;
    const toPixels = (units: number) => `${units * this.zoom}px`;
    Object.assign(this.border.style, {
      left: toPixels(view.minx - minx),
      top: toPixels(view.miny - miny),
      width: toPixels(view.w),
      height: toPixels(view.h),
    });
  }
}
