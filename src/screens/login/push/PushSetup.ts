import { Broadcast } from '~/kernel/base/Broadcast';
import { DeviceOs } from '~/kernel/base/DeviceOs';
import { makeLogger } from '~/kernel/base/makeLogger';
import type { PhonePush } from '~/kernel/bridge/PhoneBridge';
import { AppConfig } from '~/kernel/config/AppConfig';
import { UseConfig } from '~/kernel/config/UseConfig';
import { Helper } from '~/kernel/Helper';
import { debounce } from '~/kernel/values/debounce';
import { CurrentUser } from '~/server/session/CurrentUser';
import { Route } from '~/page-framework/router/Route';
import { UserEntriesEvents } from '~/vocabulary/events/entities/UserEntriesEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
import { ProjectsLoadEvents } from '~/vocabulary/events/ProjectsLoadEvents';
import { SignOnEvents } from '~/vocabulary/events/SignOnEvents';
import { PushCommandRegistry } from '../PushCommandRegistry';
import { pushActions } from './pushActions';
import { type PushTags, WebPush } from './WebPush';

const BROWSER_UPDATE_AFTER_MS = 10_000;

const logger = makeLogger('push-setup');

/** By these tags the server addresses a user in one deployment. Undefined without an e-mail address. */
function readTags(): { alias: string; envId: string } | undefined {
  const alias = CurrentUser.getUserEmail();
  if (alias) return { alias, envId: AppConfig.id ?? '' };
  logger.error('alias not defined for register');
  return undefined;
}

/** On until the user turns them off. */
const isWanted = () => CurrentUser.getUserSettings().pushNotify !== false;

/** The user may turn them on or off on another device. */
function onWishChanged(update: () => void): void {
  let wasWanted = isWanted();
  // Single sign-on tells the settings only after the login.
  Broadcast.on([CalverinEvents.onLogin, SignOnEvents.onUserRead], () => void (wasWanted = isWanted()));
  Broadcast.on(UserEntriesEvents.onUserUpdated, ({ id }) => {
    if (!id || !CurrentUser.itsMe(id) || wasWanted === isWanted()) return;
    wasWanted = isWanted();
    update();
  });
}

function setUpPhone(push: PhonePush): void {
  let hasFailed = false;
  UseConfig.on(() => (hasFailed = false));

  const setSubscription = (isOn: boolean) => {
    if (!isOn) return push.setSubscription(false);
    if (AppConfig.push.enable !== true || hasFailed) return;
    const tags = readTags();
    if (!tags) return;
    push.sendTags(tags);
    push.register();
    push.setSubscription(true);
  };

  const { appId = '', android = '' } = AppConfig.push;
  try {
    push.init({ appId, android, askPermission: true, showsInForeground: false }, (notice) => {
      const open = () => PushCommandRegistry.onNotify(notice);
      // The first page would take the place of what a notice opens that has started the app.
      if (Route.hasStarted()) open();
      else Broadcast.one(RouteEvents.started, open);
    });
  } catch (error) {
    logger.error('init error', error);
    hasFailed = true;
  }
  // Somebody who has turned notices off must not get them again after a restart.
  const update = () => setSubscription(CurrentUser.isLoggedIn() && isWanted());
  // The login may have been announced before this code was loaded.
  update();
  // Single sign-on tells the e-mail address only after the login.
  Broadcast.on([CalverinEvents.onLogin, SignOnEvents.onUserRead], update);
  onWishChanged(update);
  Broadcast.on(CalverinEvents.onLogout, () => setSubscription(false));
  PushCommandRegistry.setTransport({ setSubscription });
}

function setUpBrowser(): void {
  let isInitialised = false;
  const currentTags = (): PushTags => {
    const tags = readTags();
    return tags ? { ...tags, pushNotify: isWanted() } : {};
  };
  const updateSoon = debounce(() => {
    if (!CurrentUser.isLoggedIn()) return;
    void WebPush.updateSubscription(isWanted(), currentTags());
  }, BROWSER_UPDATE_AFTER_MS);
  const onUser = () => {
    if (!isInitialised) {
      WebPush.init(AppConfig.push, ({ data }) => {
        if (data) PushCommandRegistry.onNotify({ isActive: false, additionalData: data });
      });
    }
    isInitialised = true;
    updateSoon();
  };

  if (CurrentUser.isLoggedIn()) onUser();
  Broadcast.on([CalverinEvents.onLogin, ProjectsLoadEvents._onLoaded], onUser);
  onWishChanged(updateSoon);
  Broadcast.on(CalverinEvents.onLogout, () => void WebPush.updateSubscription(false));
  PushCommandRegistry.setTransport({
    setSubscription: (isOn) => void WebPush.updateSubscription(isOn, currentTags()),
  });
}

/** Registers the phone or the browser for the user's push notices, from his login to his logout. */
export const PushSetup = {
  install(): void {
    for (const action of pushActions) PushCommandRegistry.register(action);
    Helper.onStart(() => {
      const phonePush = globalThis.phoneBridge?.push;
      const isDesktop = !Helper.isNative && !Helper.isMobile && DeviceOs.os() !== DeviceOs.TYPE_ANDROID;
      if (phonePush) setUpPhone(phonePush);
      else if (isDesktop && WebPush.isPushSupported()) setUpBrowser();
      else logger.info('browser not support Push Notifications');
    });
  },
};
