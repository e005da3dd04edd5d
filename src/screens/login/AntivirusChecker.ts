import { makeLogger } from '~/kernel/base/makeLogger';
import { AppConfig } from '~/kernel/config/AppConfig';
import { PackageChecker } from '~/kernel/device/outside/PackageChecker';
import { translate } from '~/i18n/translate';
import { ConfirmDialog, NAVIGATED_REASON } from '~/components/dialogs/confirm/ConfirmDialog';

const logger = makeLogger('antivirus-checker');

let isAsking = false;

/** An organisation can name apps of which a phone must have at least one. Without it the app closes. */
export const AntivirusChecker = {
  isExistAntivirus(): void {
    const { requiredPackages } = AppConfig;
    if (!requiredPackages?.length || !PackageChecker.isEnabled()) return;
    PackageChecker.hasAnyOfPackageIds(requiredPackages, undefined, (answer) => {
      const { notInstalledPackageIds: missing } = (answer ?? {}) as { notInstalledPackageIds?: string[] };
      if (!missing?.length) return;
      logger.warn('Packages not installed', missing);
      void AntivirusChecker.showConfirmDialog();
    });
  },

  async showConfirmDialog(): Promise<void> {
    // Several reasons to check can come together.
    if (isAsking) return;
    isAsking = true;
    const [title, message, confirmLabel] = [
      'system.notInstalledAniVirus',
      'system.installAntivirus',
      'confirm.understand',
    ].map((key) => translate.getTranslate(key));
    try {
      await ConfirmDialog(title!, message, { disableCancel: true, confirmLabel }).finally(() => (isAsking = false));
    } catch (reason) {
      logger.warn('the question was closed', reason);
      // The first page of a start closes the question, too. If it were not asked again, the user would go on
      // unprotected.
      if (reason === NAVIGATED_REASON) AntivirusChecker.isExistAntivirus();
      return;
    }
    AntivirusChecker.closeApplication();
  },

  closeApplication(): void {
    try {
      globalThis.phoneBridge?.exitApp?.();
    } catch (error) {
      logger.warn('Error on closing app', error);
    }
  },
};
