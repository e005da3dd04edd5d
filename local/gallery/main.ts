import { Broadcast } from '~/kernel/base/Broadcast';
import { app } from '~/kernel/start/app';
import { CurrentUser } from '~/server/session/CurrentUser';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';

/** These pages build on code from behind the login, which visitors of other pages should not load. */
async function install(): Promise<void> {
  (await import('./installPages')).installPages();
}

if (CurrentUser.isLoggedIn() || /^#\/?(gallery|sample-)/.test(location.hash))
  void install().finally(app.wait('gallery'));
else Broadcast.one(CalverinEvents.onLogin, install);
