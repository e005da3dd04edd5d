import { screenTexts } from '~/i18n/screenTexts';
import { CurrentUser } from '~/server/session/CurrentUser';
import { getScreenType } from '../../root/getScreenType';
import { ConfirmDialog } from './ConfirmDialog';

let standing: Promise<boolean> | undefined;

function ask(question?: string): Promise<boolean> {
  const { t } = screenTexts();
  return ConfirmDialog(question ?? t('common:common.confirmCloseWithChanges'), undefined, {
    confirmLabel: t('common:common.reset'),
    cancelLabel: t('common:common.cancel'),
    confirmUiTestId: 'resetButton',
    cancelUiTestId: 'cancelButton',
    titleVariant: getScreenType().isWideScreen ? 'body1' : 'body2',
  }).then(
    () => true,
    () => false,
  );
}

/**
 * Asks, in its own words or those of `question`, whether the unsaved changes may be lost. Never rejects. One answer
 * counts for all who ask while the question stands.
 */
export async function confirmDiscard(question?: string): Promise<boolean> {
  // The next user must not see what the former one has typed.
  if (!CurrentUser.isLoggedIn()) return true;
  standing ??= ask(question).finally(() => (standing = undefined));
  return standing;
}
