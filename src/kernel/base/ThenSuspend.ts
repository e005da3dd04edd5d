import { Suspend } from './Suspend';

/** Starts several works at once and reports through one `Suspend` that all have been started, or that one has failed. */
export class ThenSuspend {
  private handlers: (() => Suspend)[] = [];
  private readonly suspend = new Suspend();

  pushHandler(handler: () => Suspend): void {
    this.handlers.push(handler);
  }

  runSuspend(...values: unknown[]): void {
    for (let index = 0; index < this.handlers.length; index++) {
      this.handlers[index]!().fail(() => {
        this.handlers = [];
        this.suspend.reject(...values);
      });
    }
    this.suspend.resolve();
  }

  getSuspend(): Suspend {
    return this.suspend;
  }
}
