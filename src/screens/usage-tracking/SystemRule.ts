import { AppConfig } from '~/kernel/config/AppConfig';
import { AppVersion } from '~/kernel/config/AppVersion';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { NavigationEvents } from '~/vocabulary/events/pages/NavigationEvents';
import { SignOnEvents } from '~/vocabulary/events/SignOnEvents';
import { createTrackmanRule } from './createTrackmanRule';
import { Trackman } from './Trackman';
import type { TrackedUser } from './UsageFeed';

/** The start of the app, logins, logouts and page views. */
export const SystemRule = createTrackmanRule('system', {
  onStart(events) {
    const version = `version:${AppVersion.major}.${AppVersion.minor}.${AppVersion.build}`;
    Trackman.set('language', navigator.language);
    Trackman.set('appVersion', version);
    this.event('started', version);

    // At `onLogout` the user has been dropped already.
    let email: string | undefined;
    const setUser = (user: TrackedUser) => {
      email = user.email;
      Trackman.set('dimension1', email ?? '');
    };
    events.on(SignOnEvents.onUserRead, (_, user) => setUser(user));
    events.on(CalverinEvents.onLogin, ({ appStarted }, user) => {
      setUser(user);
      Trackman.set('dimension3', AppConfig.id ?? '');
      if (!appStarted) this.event('login', email);
    });
    events.on(CalverinEvents.onLogout, () => {
      this.event('logout', email);
      email = undefined;
      Trackman.set('dimension1', 'anonymous');
    });
    events.on(NavigationEvents.onChanged, ({ nextId }) => Trackman.changePage({ pageId: nextId }));
  },
});
