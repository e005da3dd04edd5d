import type { Engine } from '~/drawing-core/engine/Engine';
import { type DrawTile, hatches } from './hatches';

interface TileOrder {
  readonly scale: number;
}

/** The hatches by name, each with the size of its tile at scale 1. */
export class HatchRegistry {
  private readonly patterns = new Map<string, { w: number; h: number; draw: DrawTile }>();

  constructor(private readonly engine: Engine) {
    for (const { name, w, h, draw } of hatches) this.addPattern(name, w, h, draw);
  }

  addPattern(name: string, w = 0, h = 0, draw: DrawTile): void {
    if (this.patterns.has(name)) this.engine.log('theme-patterns-create').error('trying to redefine theme!', name);
    else this.patterns.set(name, { w, h, draw });
  }

  /** Returns a new tile, or undefined if the name is unknown or the tile would be smaller than a pixel. */
  process(name: string, { scale }: TileOrder): HTMLCanvasElement | undefined {
    const pattern = this.patterns.get(name);
    const [width, height] = [Math.floor((pattern?.w ?? 0) * scale), Math.floor((pattern?.h ?? 0) * scale)];
    if (!pattern || !(width > 0 && height > 0)) return undefined;
    const tile = Object.assign(document.createElement('canvas'), { width, height });
    pattern.draw(tile.getContext('2d')!, scale);
    return tile;
  }
}
