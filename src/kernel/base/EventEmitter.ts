import type { AnyEvent, EventWith, RaisableEvent } from '~/vocabulary/eventTable';

/** A minimal emitter for an object with events of its own. Each event has one value. */
export class EventEmitter {
  private readonly listeners = new Map<AnyEvent, ((value: never) => void)[]>();

  on<Value>(event: EventWith<Value>, listener: (value: NoInfer<Value>) => void): this {
    this.listeners.set(event, [...(this.listeners.get(event) ?? []), listener]);
    return this;
  }

  emit<Value>(event: RaisableEvent<[Value]>, value: NoInfer<Value>): void {
    for (const listener of this.listeners.get(event) ?? []) listener(value as never);
  }
}
