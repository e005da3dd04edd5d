/** Calls an operation at every frame while it runs. */
export class AnimateControl {
  private frame = 0;

  constructor(private operation: () => void = () => {}) {}

  startRender(): void {
    if (this.frame) return;
    const step = () => {
      this.frame = requestAnimationFrame(step);
      this.operation();
    };
    this.frame = requestAnimationFrame(step);
  }

  stopRender(): void {
    cancelAnimationFrame(this.frame);
    this.frame = 0;
  }

  changeCb(operation: () => void = () => {}): void {
    this.operation = operation;
  }
}
