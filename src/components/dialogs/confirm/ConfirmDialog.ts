import { Broadcast } from '~/kernel/base/Broadcast';
import { makeLogger } from '~/kernel/base/makeLogger';
import { ConfirmPlugin } from '~/kernel/device/ConfirmPlugin';
import { Route } from '~/page-framework/router/Route';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
import type { ConfirmOptions } from './ConfirmOptions';

/** Another page has been opened. */
export const NAVIGATED_REASON = 'navigate button clicked';
const PLAINLY_DECLINED_REASON = 'plain question declined';
const ALREADY_ASKED_REASON = 'question already open';

const logger = makeLogger('confirm-dialog');

let asked = 0;
const openQuestions = new Set<string>();

/**
 * Asks the user to confirm something; resolves on yes. Rejects with `CANCEL_BUTTON_CLICKED_REASON` on no, when the page
 * is left, and while the same question is open. The dialog is loaded with the first question; offline, a plain one
 * takes its place.
 */
export async function ConfirmDialog(title: string, message?: string, options: ConfirmOptions = {}): Promise<void> {
  const question = [title, message].filter(Boolean).join('\n\n');
  if (openQuestions.has(question)) throw ALREADY_ASKED_REASON;
  openQuestions.add(question);
  const withdrawal = new AbortController();
  const withdraw = () => withdrawal.abort(NAVIGATED_REASON);
  const namespace = `.confirmDialogHide${++asked}` as const;
  Broadcast.one(RouteEvents.changed, namespace, withdraw);
  // A question without a "no" also outlasts a step back.
  const release = Route.closeOnBack(() => options.disableCancel || withdraw());
  try {
    const dialog = await import('./askToConfirm').catch((failure: unknown) =>
      logger.error('the dialog could not be loaded', failure),
    );
    if (dialog) return await dialog.askToConfirm({ title, message, ...options, withdrawal: withdrawal.signal });
    withdrawal.signal.throwIfAborted();
    await askPlainly(question);
  } finally {
    openQuestions.delete(question);
    Broadcast.off(namespace);
    release();
  }
}

/** A plain "Cancel" has a reason of its own, because after a "no" some callers do something else instead of nothing. */
const askPlainly = (text: string): Promise<void> =>
  new Promise((resolve, reject) => ConfirmPlugin.confirm(text, resolve, () => reject(PLAINLY_DECLINED_REASON)));
