const USUAL_TIMEOUT_MS = 5000;

export interface TimerOptions {
  /** Milliseconds. */
  timeout?: number;
  onDone?: () => void;
  onCreate?: () => void;
  /** Called instead of `onCreate` when the timer starts anew. */
  onUpdate?: () => void;
}

/** Named timeouts that start anew when they are added again. */
export class TimersHolder {
  private readonly timers = new Map<string, ReturnType<typeof setTimeout>>();

  add(name: string, { timeout, onDone, onCreate, onUpdate }: TimerOptions = {}): void {
    const isUpdate = this.timers.has(name);
    this.disable(name);
    (isUpdate ? onUpdate : onCreate)?.();
    const end = () => {
      this.timers.delete(name);
      onDone?.();
    };
    this.timers.set(name, setTimeout(end, timeout || USUAL_TIMEOUT_MS));
  }

  remove(name: string): void {
    this.disable(name);
    this.timers.delete(name);
  }

  /** Stops a timer but remembers it, so that adding it again is an update. */
  disable(name: string): void {
    clearTimeout(this.timers.get(name));
  }
}
