import { EventBus } from '~/kernel/base/EventBus';

type Receiver = (message: string) => void;

/** A bus of an engine. It tells of misuse to whom it is told to, and to nobody before. */
export class EngineBus extends EventBus {
  protected override showInfo: Receiver = () => {};
  protected override showError: Receiver = () => {};

  readonly putEvents = this.events.bind(this);

  BindShowInfo(receiver: Receiver): this {
    this.showInfo = receiver;
    return this;
  }

  BindShowError(receiver: Receiver): this {
    this.showError = receiver;
    return this;
  }

  override instance(name: string): EngineBus {
    return new EngineBus(name);
  }
}
