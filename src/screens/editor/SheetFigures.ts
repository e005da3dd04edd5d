import type { Engine } from '~/drawing-core/engine/Engine';
import type { PartData } from '~/drawing-core/parts/FigureData';

/**
 * Changes the figures of the open sheet on behalf of the app: what is read at its opening, and what others do
 * meanwhile. Such changes need no right, and can't be undone by the user. Many may come at once, so they are drawn
 * together.
 */
export class SheetFigures {
  private depth = 0;
  private isDrawingDue = false;

  constructor(private readonly engine: Engine) {}

  /** True while the engine announces such a change. Listeners that store what the user does skip it. */
  get isOwnChange(): boolean {
    return this.depth > 0;
  }

  add(figures: readonly PartData[]): void {
    if (figures.length) this.change(() => this.engine.api.addElement(figures));
  }

  update(id: string, changes: object): void {
    this.change(() => this.engine.api.updateElement(id, changes));
  }

  /** Ignores ids of figures that lie on another sheet. */
  remove(ids: readonly string[]): void {
    const { api } = this.engine;
    const known = ids.filter((id) => api.getElementById(id));
    if (known.length) this.change(() => api.removeElement(known));
  }

  drawSoon(): void {
    if (this.isDrawingDue) return;
    this.isDrawingDue = true;
    queueMicrotask(() => {
      this.isDrawingDue = false;
      this.engine.drawing.draw();
    });
  }

  private change(run: () => void): void {
    const { api, drawing } = this.engine;
    const hadHistory = api.historyEnable();
    const wasSilent = drawing.silentMode();
    this.depth++;
    api.historyEnable(false);
    api.disableCheckRemove();
    drawing.silentMode(true);
    try {
      run();
    } finally {
      drawing.silentMode(wasSilent);
      api.enableCheckRemove();
      api.historyEnable(hadHistory);
      this.depth--;
    }
    this.drawSoon();
  }
}
