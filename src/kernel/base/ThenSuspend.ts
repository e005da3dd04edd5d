import { Suspend } from './Suspend';

/** Starts several operations at once. Its `Suspend` resolves when all have started, and is rejected if one fails. */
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
