export interface PushTransport {
  setSubscription(isOn: boolean): void;
}

let transport: PushTransport | undefined;

/** The app's interface to the service that delivers push notifications. Does nothing until a transport is set. */
export const PushCommandRegistry = {
  setTransport(next: PushTransport | undefined): void {
    transport = next;
  },

  setSubscription(isOn: boolean): void {
    transport?.setSubscription(isOn);
  },
};
