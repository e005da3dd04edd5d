import type { Engine } from '../engine/Engine';
import type { BasePartClass } from '../parts/BasePartClass';
import type { Box } from '../parts/Box';
import type { DrawOptions, DrawParams } from '../parts/DrawOptions';
import { getPaperContext } from '../view/getPaperContext';
import { LateRelease } from '../utils/LateRelease';
import { PaintBoxes } from './PaintBoxes';

const TILE_PX = 512;
/** How far the corners of lines reach beyond a figure's points: lines are a pixel wide, miters five times that. */
const REACH_PX = 6;
/** Joined lines are faster, very long paths are slower again. */
const JOINED_FIGURES = 200;
/** The browser defers painting and then does it all at once, so it is forced after this many figures. */
const FIGURES_PER_PAINT = 1000;
/** Tiles kept per tile in view, so that panning back a little needs no painting. */
const KEPT_RATIO = 2;

const USUAL_OPTIONS: DrawOptions = {};

interface Tile {
  column: number;
  row: number;
  ctx: CanvasRenderingContext2D;
  isFinished: boolean;
}

/**
 * The sheet's own figures, painted in square tiles that are fixed to the plan at one zoom. A pan paints only the tiles
 * that come into view, and yields exactly the picture of a full redraw.
 */
export class SheetTiles {
  private tiles = new Map<string, Tile>();
  private readonly spare: CanvasRenderingContext2D[] = [];
  private zoom = 0;
  private boxes: PaintBoxes | undefined;
  /** The figures that have come, gone or changed since the boxes were measured. */
  private readonly changed = new Set<BasePartClass>();
  private readonly late = new LateRelease(() => {
    for (const { canvas } of this.spare.splice(0)) canvas.width = canvas.height = 0;
  });

  constructor(private readonly engine: Engine) {}

  /** The side of a tile in the view, in CSS pixels. */
  private get side(): number {
    return TILE_PX / this.engine.canvas.density;
  }

  /** Forgets all that is painted. */
  drop(): void {
    this.boxes = undefined;
    this.changed.clear();
    for (const [key, tile] of this.tiles) this.release(key, tile);
  }

  /** Forgets what is painted around a figure that comes, goes or changes. */
  dropAround(part: BasePartClass): void {
    const box = part.getPaintBox();
    this.changed.add(part);
    for (const [key, tile] of this.tiles) if (this.isTouched(tile, box)) this.release(key, tile);
  }

  /** Releases the memory of all tiles, if no other sheet needs them soon. */
  free(): void {
    this.drop();
    this.late.schedule();
  }

  /** Paints the tiles that are missing in the view. May be abandoned at any `yield`. */
  *paint(parts: () => readonly BasePartClass[]): Generator<void> {
    this.late.cancel();
    if (this.zoom !== this.engine.scale.val) this.drop();
    this.zoom = this.engine.scale.val;
    const inView = this.getPlacesInView();
    this.trim(inView);
    for (const [column, row] of inView) {
      const key = `${column} ${row}`;
      if (this.tiles.get(key)?.isFinished) continue;
      if (!this.boxes || this.changed.size) {
        this.measure(parts);
        yield;
      }
      // A figure may have changed during the pause.
      const boxes = this.measure(parts);
      const tile = this.tiles.get(key) ?? {
        column,
        row,
        ctx: this.spare.pop() ?? this.makeContext(),
        isFinished: false,
      };
      this.tiles.set(key, tile);
      yield* this.paintTile(tile, boxes);
      tile.isFinished = true;
    }
  }

  /** The sheet's figures that may paint in a box of the plan, in their order. */
  find(box: Box): BasePartClass[] {
    return this.measure(() => this.engine.elements.getSheetElements()).find(box);
  }

  /** Copies the tiles to where they are in view. */
  copyTo(ctx: CanvasRenderingContext2D): void {
    if (this.zoom !== this.engine.scale.val) return;
    const { canvas } = this.engine;
    const { x, y } = canvas.getOrigin();
    const [left, top] = [x * canvas.density, y * canvas.density];
    ctx.setTransform(1, 0, 0, 1, 0, 0);
    for (const [column, row] of this.getPlacesInView()) {
      const tile = this.tiles.get(`${column} ${row}`);
      if (tile?.isFinished) ctx.drawImage(tile.ctx.canvas, left + column * TILE_PX, top + row * TILE_PX);
    }
  }

  private measure(parts: () => readonly BasePartClass[]): PaintBoxes {
    if (!this.boxes || this.changed.size) this.boxes = new PaintBoxes(parts(), this.boxes, this.changed);
    this.changed.clear();
    return this.boxes;
  }

  private *paintTile({ ctx, column, row }: Tile, boxes: PaintBoxes): Generator<void> {
    const { zoom, side } = this;
    const [left, top] = [column * side, row * side];
    const found = boxes.find({
      minx: (left - REACH_PX) / zoom,
      miny: (top - REACH_PX) / zoom,
      maxx: (left + side + REACH_PX) / zoom,
      maxy: (top + side + REACH_PX) / zoom,
    });
    this.engine.canvas.clear(ctx);
    const shown = { zoom, x: -left, y: -top, density: this.engine.canvas.density };
    for (let from = 0; from < found.length; from += FIGURES_PER_PAINT) {
      this.engine.canvas.paintOn(ctx, shown, () => this.paintFigures(ctx, found, from, from + FIGURES_PER_PAINT));
      ctx.getImageData(0, 0, 1, 1);
      yield;
    }
  }

  private paintFigures(ctx: CanvasRenderingContext2D, parts: readonly BasePartClass[], from: number, to: number): void {
    const { drawing } = this.engine;
    let look: DrawParams | undefined;
    let joined = 0;
    const finishLines = () => {
      if (joined) ctx.stroke();
      joined = 0;
    };
    for (const part of parts.slice(from, to)) {
      if (!part.canDraw()) continue;
      const ownLook = part.getLineLook();
      if (!ownLook) {
        finishLines();
        drawing.guard(part, () => part.draw(USUAL_OPTIONS));
        continue;
      }
      if (ownLook !== look || !joined || joined === JOINED_FIGURES) {
        finishLines();
        look = ownLook;
        ctx.beginPath();
        ctx.lineWidth = part.getLineWidth(USUAL_OPTIONS);
        ctx.lineJoin = look.lineJoin;
        ctx.strokeStyle = look.strokeStyle!;
      }
      part.addPath(ctx);
      joined++;
    }
    finishLines();
  }

  private getPlacesInView(): [column: number, row: number][] {
    const { side } = this;
    const { canvas } = this.engine;
    const { x, y } = canvas.getOrigin();
    const places: [number, number][] = [];
    for (let row = Math.floor(-y / side); row * side < canvas.h - y; row++) {
      for (let column = Math.floor(-x / side); column * side < canvas.w - x; column++) places.push([column, row]);
    }
    return places;
  }

  /** Releases the least recently visible tiles beyond `KEPT_RATIO`. */
  private trim(inView: readonly [number, number][]): void {
    for (const [column, row] of inView) {
      const key = `${column} ${row}`;
      const tile = this.tiles.get(key);
      if (!tile) continue;
      this.tiles.delete(key);
      this.tiles.set(key, tile);
    }
    let surplus = this.tiles.size - inView.length * KEPT_RATIO;
    for (const [key, tile] of this.tiles) if (surplus-- > 0) this.release(key, tile);
  }

  private release(key: string, { ctx }: Tile): void {
    this.tiles.delete(key);
    this.spare.push(ctx);
  }

  private isTouched({ column, row }: Tile, { minx, miny, maxx, maxy }: Box): boolean {
    const { zoom, side } = this;
    const [left, top] = [column * side, row * side];
    return (
      minx * zoom - REACH_PX < left + side &&
      maxx * zoom + REACH_PX > left &&
      miny * zoom - REACH_PX < top + side &&
      maxy * zoom + REACH_PX > top
    );
  }

  private makeContext(): CanvasRenderingContext2D {
    const ctx = getPaperContext();
    ctx.canvas.width = ctx.canvas.height = TILE_PX;
    return ctx;
  }
}
