import { Broadcast } from '~/kernel/base/Broadcast';
import { DeviceOs } from '~/kernel/base/DeviceOs';
import { makeLogger } from '~/kernel/base/makeLogger';
import { platform } from '~/kernel/base/platform';
import { DeviceBridge } from '~/kernel/device/DeviceBridge';
import { CurrentUser } from '~/server/session/CurrentUser';
import { OpenAppByUrlEvents } from '~/vocabulary/events/pages/OpenAppByUrlEvents';
import { Route } from '../router/Route';
import { CheckAuth } from './CheckAuth';
import { PageDialogs } from './PageDialogs';
import { PageInstanceStorage } from './PageInstanceStorage';
import { rememberPage } from './rememberPage';
import { askToEndSession, isResetLink } from './sessionEndingLinks';

const SCHEME = 'tarnell:///';
/** The prefix before the route, in a link with the app's own scheme or to its web version. */
const PREFIX = new RegExp(`${SCHEME}#/|^https?://[^/?#]+/#/`, 'i');
/** A link may launch the app, which first opens its own start page. */
const OPEN_AFTER_MS = 10;
const TRY_MS = 3000;

const logger = makeLogger('open-by-url');

function open(url: string): void {
  const address = url.replace(PREFIX, '');
  setTimeout(async () => {
    const [first, second] = address.split('/');
    const pageId = first || second || '';
    if (pageId !== 'start') {
      if (await PageDialogs.closeAll()) openPage(address, pageId);
    } else if (!isResetLink(address)) logger.warn('a link to a new password has no token');
    else if (CurrentUser.isLoggedIn()) askToEndSession(() => openPage(address, pageId));
    else openPage(address, pageId);
  }, OPEN_AFTER_MS);
}

function openPage(address: string, pageId: string): void {
  const isKnown =
    pageId === 'start' || PageInstanceStorage.hasMoreToCome || Boolean(PageInstanceStorage.findByAddress(pageId));
  const pushed = isKnown && CheckAuth.check(pageId);
  if (pushed) Route.pushState(address);
  Broadcast.trig(OpenAppByUrlEvents.onOpen, { url: address, pageId, pushed });
  rememberPage.remember();
}

/** Tries to open the address in the installed app. There is no way to know whether one is installed. */
function tryInstalledApp(): void {
  const frame = document.createElement('iframe');
  frame.hidden = true;
  frame.src = SCHEME + location.hash;
  document.body.append(frame);
  setTimeout(() => {
    frame.src = '';
    frame.remove();
  }, TRY_MS);
}

/** Opens the page that a link to the app names. */
export const openByUrl = {
  install(): void {
    if (platform.isNative) {
      Object.assign(globalThis, { handleOpenURL: open });
      DeviceBridge.onReady(() => globalThis.phoneBridge?.universalLinks?.subscribe(({ url }) => open(url)));
    } else if (platform.isMobile || DeviceOs.os() === DeviceOs.TYPE_ANDROID) tryInstalledApp();
  },
};
