import { Broadcast } from '~/kernel/base/Broadcast';
import { Helper } from '~/kernel/Helper';
import { endSession } from '~/kernel/ports/endSession';
import { translate } from '~/i18n/translate';
import { CurrentUser } from '~/server/session/CurrentUser';
import { CalverinEvents } from '~/vocabulary/events/CalverinEvents';

async function showGallery(): Promise<void> {
  const [{ createRoot }, { Gallery }] = await Promise.all([import('react-dom/client'), import('./Gallery')]);
  createRoot(document.querySelector('.kv-pages')!).render(<Gallery />);
}

// Until the app's own pages do this, the gallery logs users out and announces them.
endSession.fill(() => {
  CurrentUser.dropUser();
  Broadcast.trig(CalverinEvents.onLogout);
});
Helper.onStartEnd(() => {
  document.title = translate.getTranslate('docTitle');
  if (CurrentUser.isLoggedIn()) Broadcast.trig(CalverinEvents.onLogin, { appStarted: true });
  void showGallery();
});
