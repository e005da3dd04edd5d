export interface PushTransport {
  setSubscription(isOn: boolean): void;
}

let transport: PushTransport | undefined;

/** Stands between the app and whatever service delivers its push notices. Without one, nothing is delivered. */
export const PushCommandRegistry = {
  setTransport(next: PushTransport | undefined): void {
    transport = next;
  },

  setSubscription(isOn: boolean): void {
    transport?.setSubscription(isOn);
  },
};
