import { screenTexts } from '~/i18n/screenTexts';
import { getScreenType } from '../../root/getScreenType';
import { ConfirmDialog } from './ConfirmDialog';

/** Asks, in its own words or those of `question`, whether the unsaved changes may be lost. Never rejects. */
export function confirmDiscard(question?: string): Promise<boolean> {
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
