import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { makeLogger } from '~/kernel/base/makeLogger';
import { IdentifiableUtils } from '~/kernel/values/IdentifiableUtils';
import type { RaisableEvent } from '~/vocabulary/eventTable';

/** Work under way: an `HttpRequest`, or anything that can be awaited and perhaps cancelled. */
export interface QueuedRequest {
  then(onDone: () => void, onFail: () => void): unknown;
  cancel?(): unknown;
}

export interface QueueItem {
  id: string;
  execute(): QueuedRequest;
}

interface Slot {
  id: string;
  /** Absent only while the work is being started. */
  request?: QueuedRequest;
}

const { getIndexById } = IdentifiableUtils;
const logger = makeLogger('request-queue');

/**
 * Runs requests in order, a few at a time, and never two with the same id.
 *
 * Success frees the slot. A failed request keeps it until the owner, who knows what should follow, calls `removeById`,
 * `abort` or `clear`.
 */
export class RequestQueue {
  private maxSlots = 1;
  private queue: QueueItem[] = [];
  private slots: Slot[] = [];
  private allRequestsDoneEvent: RaisableEvent<[null]> | undefined;

  constructor(private readonly bus: EventBus = Broadcast) {}

  /** Sets the event to raise, once, when no request is running or waiting. */
  setAllRequestsDoneEvent(name?: RaisableEvent<[null]>): void {
    this.allRequestsDoneEvent = name;
  }

  /** Takes effect at the next call of `start`. */
  setMaxRequestSlots(count: number): void {
    this.maxSlots = count;
  }

  /** An item that runs or waits already is ignored. */
  add(item: QueueItem): void {
    if (this.isRequestExist(item.id)) return;
    this.queue.push(item);
    this.start();
  }

  /** Fills the free slots. */
  start(): void {
    while (this.queue.length && this.slots.length < this.maxSlots) this.run(this.queue.shift()!);
    if (!this.queue.length && !this.slots.length) this.trigOnAllRequestsDone();
  }

  /** Cancels and removes a request, so that the next one starts. */
  abort(id: string): void {
    this.abortIfExists(id);
    this.removeById(id);
  }

  /** Cancels, but leaves the item in its slot. */
  abortIfExists(id: string): void {
    this.slots[getIndexById(this.slots, id)]?.request?.cancel?.();
  }

  /** Removes an item without cancelling it. If it was running, the next one starts. */
  removeById(id: string): boolean {
    const running = getIndexById(this.slots, id);
    if (running >= 0) {
      this.slots.splice(running, 1);
      this.start();
      return true;
    }
    const waiting = getIndexById(this.queue, id);
    if (waiting >= 0) this.queue.splice(waiting, 1);
    return waiting >= 0;
  }

  clear(): void {
    const running = this.slots;
    this.slots = [];
    this.queue = [];
    for (const { request } of running) request?.cancel?.();
  }

  isRequestExist(id: string): boolean {
    return this.requestIsExecuting(id) || this.requestIsAwait(id);
  }

  requestIsExecuting(id: string): boolean {
    return getIndexById(this.slots, id) >= 0;
  }

  requestIsAwait(id: string): boolean {
    return getIndexById(this.queue, id) >= 0;
  }

  trigOnAllRequestsDone(): void {
    const event = this.allRequestsDoneEvent;
    this.allRequestsDoneEvent = undefined;
    if (event) this.bus.trig(event, null);
  }

  private run(item: QueueItem): void {
    const slot: Slot = { id: item.id };
    // The slot is taken first: `execute` may fail synchronously, and its owner then removes the item.
    this.slots.push(slot);
    try {
      slot.request = item.execute();
      slot.request.then(
        () => this.onDone(slot),
        () => {},
      );
    } catch (error) {
      logger.error('a request could not be started', item.id, error);
      this.slots = this.slots.filter((other) => other !== slot);
    }
  }

  /** A removed request may finish while a newer one with the same id is running. The newer one must keep its slot. */
  private onDone(slot: Slot): void {
    const isReplaced = this.slots.some((other) => other.id === slot.id && other !== slot);
    if (!isReplaced) this.removeById(slot.id);
  }
}
