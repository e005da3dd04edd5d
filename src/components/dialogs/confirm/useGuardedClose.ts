import { useRef } from 'react';
import { useCloseWithPage } from '../../root/useCloseWithPage';
import { confirmDiscard } from './confirmDiscard';

/** The view model of a dialog in which something is edited and saved. */
export interface EditedDialog {
  readonly isOpen: boolean;
  readonly hasChanges: boolean;
  /** A save is running. */
  readonly isButtonLoading: boolean;
  /** The saves so far. Never rejects. */
  readonly saving?: Promise<unknown>;
  /** Closes without asking. */
  onClose: () => void;
}

/**
 * Returns what closes the dialog: with unsaved changes it asks first, in its own words or those of `question`. The dialog closes in the
 * same way when the user leaves its page.
 */
export function useGuardedClose(dialog: EditedDialog, question?: string): () => void {
  /** The user has closed the dialog during a save. */
  const isWaiting = useRef(false);

  async function close(): Promise<void> {
    // The changes that are being saved are not lost. Who presses again does not want to wait.
    if (dialog.isButtonLoading && !isWaiting.current) {
      isWaiting.current = true;
      await dialog.saving;
      if (!isWaiting.current || !dialog.isOpen) return;
    }
    isWaiting.current = false;
    if (dialog.hasChanges && !(await confirmDiscard(question))) return;
    dialog.onClose();
  }

  const onClose = () => void close();
  // Later, since the question would be withdrawn by the same change of the address.
  useCloseWithPage(dialog.isOpen, () => void setTimeout(onClose));
  return onClose;
}
