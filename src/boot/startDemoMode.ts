import { Broadcast } from '~/kernel/base/Broadcast';
import { AppConfig } from '~/kernel/config/AppConfig';
import { refuseInDemo } from '~/kernel/ports/refuseInDemo';
import { app } from '~/kernel/start/app';
import { CurrentUser } from '~/server/session/CurrentUser';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';

let enabled: Promise<void> = Promise.resolve();

/**
 * Turns the demo mode on if the stored user is the reviewer. The start waits for it, so that no request leaves before.
 */
export function startDemoMode(): void {
  const { reviewAccessToken } = AppConfig;
  if (!reviewAccessToken || CurrentUser.getToken() !== reviewAccessToken) return;
  enabled = enable().finally(app.wait('demo mode'));
}

/** For what sends requests without waiting for the start. */
export const awaitDemoMode = (): Promise<void> => enabled;

async function enable(): Promise<void> {
  const { ServerEmulation } = await import('~/offline-store/stream/ServerEmulation');
  // The older lists stay empty. What the screens show comes from the newer interface, which the demo does not replace.
  ServerEmulation.registerEmulUrl({ 'manifest/': () => ({ id: 'demo' }), 'commands/read/*': () => ({ commands: [] }) });
  ServerEmulation.enable();
  const release = refuseInDemo.fill(() => {
    ServerEmulation.showMessage();
    return true;
  });
  Broadcast.one(CalverinEvents.onLogout, () => {
    ServerEmulation.disable();
    release();
  });
}
