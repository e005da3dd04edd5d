/** Long enough for the user to move on to the next sheet of a plan. */
const IDLE_MS = 10_000;

/**
 * Frees canvases some time after a stop, unless the engine is started again before. The first drawing on a new canvas
 * takes the browser some ten milliseconds, and a sheet needs several.
 */
export class LateRelease {
  private timer = 0;

  constructor(private readonly free: () => void) {}

  schedule(): void {
    this.cancel();
    this.timer = window.setTimeout(this.free, IDLE_MS);
  }

  cancel(): void {
    clearTimeout(this.timer);
  }
}
