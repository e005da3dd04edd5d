import { EventBus } from '~/kernel/base/EventBus';

type Receiver = (message: string) => void;

/** A bus of an engine. It is silent about misuse until `BindShowInfo` and `BindShowError` give it receivers. */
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
