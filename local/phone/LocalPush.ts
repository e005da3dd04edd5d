import type { PhonePush, PushNotice } from '~/kernel/bridge/PhoneBridge';

/** The phone's half of the push service. Notices come from the phone's panel or from tests. */
export class LocalPush implements PhonePush {
  isSubscribed = false;
  tags: Readonly<Record<string, string>> = {};
  private onNotice: (notice: PushNotice) => void = () => {};

  init(_options: unknown, onNotice: (notice: PushNotice) => void): void {
    this.onNotice = onNotice;
  }

  sendTags(tags: Readonly<Record<string, string>>): void {
    this.tags = tags;
  }

  register(): void {}

  setSubscription(isOn: boolean): void {
    this.isSubscribed = isOn;
  }

  /** A phone that has not subscribed gets nothing. */
  receive(notice: PushNotice): void {
    if (this.isSubscribed) this.onNotice(notice);
  }
}
