import { Broadcast } from '~/kernel/base/Broadcast';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
import type { ConfirmOptions } from './ConfirmOptions';

const NAVIGATED_REASON = 'navigate button clicked';

let asked = 0;

/**
 * Asks the user to confirm something; resolves on yes. Rejects with `CANCEL_BUTTON_CLICKED_REASON` on no, and when the
 * page is left. The dialog is loaded with the first question, so that older pages can ask without the component library.
 */
export async function ConfirmDialog(title: string, message?: string, options: ConfirmOptions = {}): Promise<void> {
  const withdrawal = new AbortController();
  const namespace = `.confirmDialogHide${++asked}` as const;
  Broadcast.one(RouteEvents.changed, namespace, () => withdrawal.abort(NAVIGATED_REASON));
  try {
    const { askToConfirm } = await import('./askToConfirm');
    await askToConfirm({ title, message, ...options, withdrawal: withdrawal.signal });
  } finally {
    Broadcast.off(namespace);
  }
}
