import { Broadcast } from '~/kernel/base/Broadcast';
import { CommonLogger } from '~/kernel/base/CommonLogger';
import { app } from '~/kernel/start/app';
import { NewVersion } from '~/kernel/start/NewVersion';
import { CurrentUser } from '~/server/session/CurrentUser';
import { Calverin } from '~/page-framework/app/Calverin';
import { Navigation } from '~/page-framework/pages/Navigation';
import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import { Route } from '~/page-framework/router/Route';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
import { awaitDemoMode } from '../startDemoMode';

const LOAD_AGAIN_AFTER_MS = 3000;

let loading: Promise<void> | undefined;

async function download(isFirstTry = true) {
  try {
    return (await import('./lateParticipants')).lateParticipants;
  } catch (failure) {
    CommonLogger.error('the pages could not be loaded', failure);
    if (isFirstTry) void NewVersion.tellMissing();
    await new Promise((resolve) => setTimeout(resolve, LOAD_AGAIN_AFTER_MS));
    return download(false);
  }
}

async function installAll(): Promise<void> {
  const participants = await download();
  // The older store loads its data as soon as it is installed.
  await awaitDemoMode();
  for (const [, install] of participants) install();
  PageInstanceStorage.hasMoreToCome = false;
}

/** A login may finish before the pages are downloaded. The address is then followed once they are registered. */
async function followAddress(): Promise<void> {
  if (!PageInstanceStorage.hasMoreToCome || !CurrentUser.isLoggedIn()) return;
  if (PageInstanceStorage.findByAddress(Route.getFieldValueByIndex(0))) return void LatePages.load();
  await LatePages.load();
  Calverin.openMainPage();
  Navigation.followAddressAgain();
}

/** The pages behind the login, with their templates, styles and words. They are not part of the first download. */
export const LatePages = {
  install(): void {
    PageInstanceStorage.hasMoreToCome = true;
    Broadcast.on(RouteEvents.changed, () => void followAddress());
    if (CurrentUser.isLoggedIn()) void LatePages.load().finally(app.wait('pages'));
  },

  load: (): Promise<void> => (loading ??= installAll()),
};
