import { makeLogger } from '~/kernel/base/makeLogger';

export interface QueuedAction {
  readonly id: string;
  /** Ends early when the signal is aborted. After a pause it is called again, and starts over. */
  execute(signal: AbortSignal): Promise<void>;
}

const logger = makeLogger('action-queue');

const whenAborted = (signal: AbortSignal) =>
  new Promise<void>((resolve) => signal.addEventListener('abort', () => resolve(), { once: true }));

/** Runs actions one after another. It runs only while nobody holds it. */
export class ActionQueueClass<Hold extends string = string> {
  private actions: readonly QueuedAction[] = [];
  private readonly holds = new Set<Hold>();
  private running: { action: QueuedAction; stopping: AbortController } | undefined;

  add(actions: readonly QueuedAction[]): void {
    this.actions = [...this.actions, ...actions];
    void this.run();
  }

  /** Also stops the running action, if it is among them, and goes on with the next. */
  remove(ids: readonly string[]): void {
    this.actions = this.actions.filter(({ id }) => !ids.includes(id));
    if (ids.includes(this.running?.action.id ?? '')) this.running?.stopping.abort();
  }

  /** Stops the running action, which keeps its place. */
  pause(hold: Hold): void {
    this.holds.add(hold);
    this.running?.stopping.abort();
  }

  resume(hold: Hold): void {
    if (this.holds.delete(hold)) void this.run();
  }

  isContain(id: string): boolean {
    return this.actions.some((action) => action.id === id);
  }

  isEmpty(): boolean {
    return !this.actions.length;
  }

  getIds(): string[] {
    return this.actions.map(({ id }) => id);
  }

  private async run(): Promise<void> {
    if (this.running) return;
    while (this.actions[0] && !this.holds.size) {
      const action = this.actions[0];
      const stopping = new AbortController();
      this.running = { action, stopping };
      try {
        await Promise.race([action.execute(stopping.signal), whenAborted(stopping.signal)]);
      } catch (failure) {
        logger.error(`the action "${action.id}" has failed`, failure);
      }
      if (!stopping.signal.aborted) this.actions = this.actions.filter((each) => each !== action);
    }
    this.running = undefined;
  }
}
