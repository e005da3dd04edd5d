import { EventBus } from '~/kernel/base/EventBus';

type Receiver = (message: string) => void;

/** An engine's event bus. It logs no misuse until `BindShowInfo` and `BindShowError` supply log functions. */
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
