import { useTexts } from '~/i18n/useTexts';
import { getScreenType } from '../root/getScreenType';
import { ConfirmDialog } from './ConfirmDialog';

/** Returns a function that asks, in its own words or those of `question`, whether the unsaved changes may be lost. */
export function useDiscardQuestion(question?: string): () => Promise<boolean> {
  const text = useTexts();
  return () =>
    ConfirmDialog(question ?? text('common:common.confirmCloseWithChanges'), undefined, {
      confirmLabel: text('common:common.reset'),
      cancelLabel: text('common:common.cancel'),
      confirmUiTestId: 'resetButton',
      cancelUiTestId: 'cancelButton',
      titleVariant: getScreenType().isWideScreen ? 'body1' : 'body2',
    }).then(
      () => true,
      () => false,
    );
}
