import type { Engine } from '~/drawing-core/engine/Engine';
import type { PartData } from '~/drawing-core/parts/FigureData';

/**
 * Changes the figures of the open sheet on behalf of the app: what is read at its opening, and what others do meanwhile.
 * Such changes need no right, and can't be undone by the user.
 */
export class SheetFigures {
  private depth = 0;

  constructor(private readonly engine: Engine) {}

  /** True while the engine announces such a change. Listeners that store what the user does skip it. */
  get isOwnChange(): boolean {
    return this.depth > 0;
  }

  add(figures: readonly PartData[]): void {
    if (figures.length) this.change(() => this.engine.api.addElement(figures));
  }

  remove(ids: readonly string[]): void {
    this.change(() => this.engine.api.removeElement(ids));
  }

  private change(run: () => void): void {
    const { api } = this.engine;
    const hadHistory = api.historyEnable();
    this.depth++;
    api.historyEnable(false);
    api.disableCheckRemove();
    try {
      run();
    } finally {
      api.enableCheckRemove();
      api.historyEnable(hadHistory);
      this.depth--;
    }
  }
}
