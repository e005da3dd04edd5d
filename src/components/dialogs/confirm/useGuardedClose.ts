import { when } from 'mobx';
import { useEffect, useEffectEvent, useRef } from 'react';
import { askBeforeLeaving } from '~/kernel/dom/askBeforeLeaving';
import { PageDialogs } from '~/page-framework/pages/PageDialogs';
import { confirmDiscard } from './confirmDiscard';

/** The view model of a dialog in which something is entered and saved. */
export interface EditedDialog {
  readonly isOpen: boolean;
  readonly hasChanges: boolean;
  /** A save is running. */
  readonly isButtonLoading: boolean;
  /** Closes without asking. */
  onClose: () => void;
}

/** Returns what closes the dialog. With unsaved changes it asks first, in its own words or those of `question`. */
export function useGuardedClose(dialog: EditedDialog, question?: string): () => void {
  /** The user has closed the dialog during a save. */
  const isWaiting = useRef(false);
  const hasChanges = useEffectEvent(() => dialog.hasChanges);
  const leave = useEffectEvent(close);
  useEffect(() => {
    if (!dialog.isOpen) return;
    const releases = [askBeforeLeaving(() => hasChanges()), PageDialogs.add(() => leave())];
    return () => releases.forEach((release) => release());
  }, [dialog.isOpen]);

  /** Returns whether the dialog has closed. */
  async function close(): Promise<boolean> {
    // The changes that are being saved are not lost. Who presses again does not want to wait.
    if (dialog.isButtonLoading && !isWaiting.current) {
      isWaiting.current = true;
      await when(() => !dialog.isOpen || !dialog.isButtonLoading);
      if (!isWaiting.current || !dialog.isOpen) return !dialog.isOpen;
    }
    isWaiting.current = false;
    if (dialog.hasChanges && !(await confirmDiscard(question))) return false;
    dialog.onClose();
    return true;
  }

  return () => void close();
}
