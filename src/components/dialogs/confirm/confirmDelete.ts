import { screenTexts } from '~/i18n/screenTexts';
import { getScreenType } from '../../root/getScreenType';
import { confirmedAction } from './confirmedAction';

interface Wording {
  title?: string;
  /** What is deleted. */
  message?: string;
  confirmUiTestId?: string;
}

/** Asks before `run` deletes something, and shows its failure. Returns whether it was done. */
export function confirmDelete(run: () => unknown, { title, message, confirmUiTestId = 'applyDelete' }: Wording = {}) {
  const { t } = screenTexts();
  return confirmedAction({
    question: {
      title: title ?? t('common:common.confirmDelete'),
      message,
      confirmLabel: t('common:common.delete'),
      cancelLabel: t('common:common.cancel'),
      isAlert: true,
      titleVariant: getScreenType().isWideScreen ? 'body1' : 'body2',
      confirmUiTestId,
      cancelUiTestId: 'cancelButton',
    },
    run,
  });
}
