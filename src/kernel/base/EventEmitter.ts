/** The least that an object with events of its own needs. */
export class EventEmitter<Value = unknown> {
  private readonly listeners = new Map<string, ((value: Value) => void)[]>();

  on(event: string, listener: (value: Value) => void): this {
    this.listeners.set(event, [...(this.listeners.get(event) ?? []), listener]);
    return this;
  }

  emit(event: string, value: Value): void {
    for (const listener of this.listeners.get(event) ?? []) listener(value);
  }
}
