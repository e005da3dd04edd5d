import { makeLogger } from '~/kernel/base/makeLogger';
import type { Configuration } from '~/kernel/config/Configuration';
import { translate } from '~/i18n/translate';

export interface WebNotice {
  id?: string;
  data?: unknown;
}

/** The push service's library for browsers. The app bundles none: a deployment's page puts it there as `webPushSdk`. */
export interface WebPushSdk {
  isPushSupported(): boolean;
  init(options: {
    appId: string;
    safariWebId: string;
    /** For development: push otherwise needs https. */
    allowsLocalhost: boolean;
    registersItself: boolean;
    showsButton: boolean;
    welcomeMessage: string;
    /** A click on a notice brings an open window of the app to the front. */
    focusesOpenWindow: boolean;
  }): void;
  setDefaultTitle(title: string): void;
  on(event: 'subscriptionChange', listener: (isOn: boolean) => void): void;
  on(event: 'click' | 'open', listener: (notice: WebNotice) => void): void;
  getPermission(): Promise<NotificationPermission>;
  /** Asks the user first, if he has not answered yet. */
  register(): void;
  setSubscription(isOn: boolean): void;
  sendTags(tags: Readonly<Record<string, unknown>>): void;
}

declare global {
  var webPushSdk: WebPushSdk | undefined;
}

export interface PushTags {
  alias?: string;
  envId?: string;
  pushNotify?: boolean;
}

const logger = makeLogger('web-push');

/** Push notices in a desktop browser. */
export const WebPush = {
  isPushSupported: (): boolean => Boolean(globalThis.webPushSdk?.isPushSupported()),

  init({ appId = '', safariWebId = '' }: Configuration['push'], onClick: (notice: WebNotice) => void): void {
    const sdk = globalThis.webPushSdk;
    if (!sdk) return;
    sdk.init({
      appId,
      safariWebId,
      allowsLocalhost: true,
      registersItself: false,
      showsButton: false,
      welcomeMessage: translate.getTranslate('app-settings.notify.welcomeNotificationMsg'),
      focusesOpenWindow: true,
    });
    sdk.setDefaultTitle(translate.getTranslate('pushTitle'));
    sdk.on('subscriptionChange', (isOn) => logger.log(`subscription: ${isOn}`));
    sdk.on('open', () => logger.log('received notification opened'));
    sdk.on('click', (notice) => {
      onClick(notice);
      logger.log('notification id:', notice.id, ' clicked');
    });
  },

  async updateSubscription(isOn: boolean, { alias = '', envId = '' }: PushTags = {}): Promise<void> {
    const sdk = globalThis.webPushSdk;
    if (!sdk?.isPushSupported()) return;
    const permission = await sdk.getPermission();
    if (permission === 'denied') return;
    if (permission === 'granted') sdk.setSubscription(isOn);
    if (!isOn) return;
    sdk.register();
    sdk.sendTags({ alias, envId });
  },
};
