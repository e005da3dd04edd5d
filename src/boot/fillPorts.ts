import { Helper } from '~/kernel/Helper';
import { awaitTokenRenewal } from '~/kernel/ports/awaitTokenRenewal';
import { checkDevicePolicy } from '~/kernel/ports/checkDevicePolicy';
import { confirmAction } from '~/kernel/ports/confirmAction';
import { currentLanguage } from '~/kernel/ports/currentLanguage';
import { coverScreen } from '~/kernel/ports/coverScreen';
import { endSession } from '~/kernel/ports/endSession';
import { isPositionAllowed } from '~/kernel/ports/isPositionAllowed';
import { isRestoreMode } from '~/kernel/ports/isRestoreMode';
import { loadPages } from '~/kernel/ports/loadPages';
import { onReadyToSend } from '~/kernel/ports/onReadyToSend';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { logOut } from '~/kernel/ports/logOut';
import { notify, UNTIL_CLOSED } from '~/kernel/ports/notify';
import { translateText } from '~/kernel/ports/translateText';
import { translate } from '~/i18n/translate';
import { CurrentUser } from '~/server/session/CurrentUser';
import { SessionGuard } from '~/server/session/SessionGuard';
import { AppStore } from '~/offline-store/store/AppStore';
import { StreamWatcher } from '~/offline-store/stream/StreamWatcher';
import { Calverin } from '~/page-framework/app/Calverin';
import { Overflow } from '~/page-framework/pages/Overflow';
import { ConfirmDialog } from '~/components/dialogs/confirm/ConfirmDialog';
import { LossNotices } from '~/components/notices/LossNotices';
import { Notify } from '~/components/notices/Notify';
import { LatePages } from './pages/LatePages';

/** Supplies the implementations of `kernel/ports/`. A port that is not filled keeps its default. */
export function fillPorts(): void {
  translateText.fill(translate.getTranslate);
  currentLanguage.fill(translate.getCurrLang);
  notify.fill((variant, key, options) =>
    options?.about === UNTIL_CLOSED.about ? LossNotices.add(variant, key) : Notify[variant](key, options),
  );
  LossNotices.install();
  confirmAction.fill((question) =>
    ConfirmDialog(translate.getTranslate(question)).then(
      () => true,
      () => false,
    ),
  );
  endSession.fill((isPurged) => Calverin.endLostSession(isPurged));
  logOut.fill(() => Calverin.logout());
  awaitTokenRenewal.fill((token) => SessionGuard.awaitTokenRenewal(token));
  coverScreen.fill((messageKey) => {
    Overflow.disableScreen(messageKey);
    return () => Overflow.enableScreen();
  });
  // On until the user turns it off.
  isPositionAllowed.fill(() => CurrentUser.getUserSettings().geolocation !== false);
  checkDevicePolicy.fill(async () => {
    if (Helper.isNative) (await import('~/screens/login/AntivirusChecker')).AntivirusChecker.isExistAntivirus();
  });
  isRestoreMode.fill(AppStore.isRestoreMode);
  onReadyToSend.fill(StreamWatcher.onReadyToSend);
  loadPages.fill(LatePages.load);
  startDataSide.fill(async () => (await import('./data/startData')).startData());
}
