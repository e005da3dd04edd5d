import type { ShapePoints } from '~/drawing-core/annotations/AnnotationShape';
import { ShapeToolClass } from '~/drawing-core/annotations/ShapeToolClass';
import { EngineEvents } from '~/drawing-core/engine/EngineEvents';
import type { Point } from '~/drawing-core/parts/FigureData';
import { polygonShape } from './PolygonChunkClass';

/** With Shift held, the sides run in multiples of this angle. */
const STEP = Math.PI / 4;
const EVENTS = '.polygon-tool';

/** Places a vertex with each tap, until a double tap, Escape or another tool ends the polygon. */
export class PolygonClass extends ShapeToolClass {
  protected readonly shape = polygonShape;
  private state: 'idle' | 'first press' | 'placing' = 'idle';
  private keys = new AbortController();

  override onMouseStart(): void {
    if (this.state !== 'idle') return this.engine.editor.showZoom();
    super.onMouseStart();
    this.points.length = 1;
    this.state = 'first press';
    this.keepEscape();
    // The wheel or a pinch moves the drawing under the preview.
    this.engine.bus.on(EngineEvents.drawing.endDrawing, EVENTS, () => this.show());
  }

  /** The free moves, which come with these, show the polygon. */
  override onMouseMove(): void {}

  override onMouseFreeMove(): void {
    if (this.state !== 'idle') this.show(this.getTarget());
  }

  override onMouseEnd(): void {
    if (this.state === 'placing' || this.engine.mouse.isDrag) this.points.push(this.getTarget());
    this.state = 'placing';
    // A mouse still points at the next vertex, a lifted finger does not.
    if (this.engine.mouse.isTouch) this.engine.editor.hideZoom();
    this.show();
  }

  override onMouseDblTap(): void {
    this.finishDrawing();
  }

  override onToolDeselect(): void {
    this.finishDrawing();
    super.onToolDeselect();
  }

  override onDrawCancel(): void {
    this.reset();
    super.onDrawCancel();
  }

  override isBetweenPresses(): boolean {
    return this.state === 'placing';
  }

  override accurateDrawing(): void {
    this.onMouseFreeMove();
  }

  override finishDrawing(): void {
    if (this.state === 'idle') return;
    this.reset();
    this.points.push({ ...this.points[0]! });
    super.onMouseEnd();
  }

  private reset(): void {
    this.state = 'idle';
    this.keys.abort();
    this.engine.bus.off(EVENTS);
  }

  /** Escape ends the polygon, and must not also close the dialog around the drawing. */
  private keepEscape(): void {
    this.keys = new AbortController();
    const keep = (event: KeyboardEvent) => event.key === 'Escape' && event.stopPropagation();
    window.addEventListener('keydown', keep, { capture: true, signal: this.keys.signal });
  }

  private show(...target: Point[]): void {
    const { ctx } = this.engine.area.clear();
    this.preview(ctx, [...this.points, ...target, this.points[0]!] as unknown as ShapePoints);
  }

  /** Where the next vertex would be. */
  private getTarget(): Point {
    const pointer = this.getPointer();
    if (!this.engine.keyboard.isShift) return pointer;
    const last = this.points.at(-1)!;
    const [dx, dy] = [pointer.x - last.x, pointer.y - last.y];
    const length = Math.hypot(dx, dy);
    const angle = Math.round(Math.atan2(dy, dx) / STEP) * STEP;
    return { x: Math.round(last.x + length * Math.cos(angle)), y: Math.round(last.y + length * Math.sin(angle)) };
  }
}
