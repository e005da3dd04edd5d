import { notify } from '~/kernel/ports/notify';
import { tryAction } from '~/server/rest/failures/tryAction';
import { ConfirmDialog } from './ConfirmDialog';
import type { ConfirmOptions } from './ConfirmOptions';

/** The texts of a `ConfirmDialog`, or a function that asks in another way and rejects when the user declines. */
type Question = (ConfirmOptions & { title: string; message?: string }) | (() => Promise<unknown>);

interface ConfirmedAction {
  /** Whether the user may do it. Checked again after the question, which may stay open for long. */
  right?: () => boolean;
  question: Question;
  /** Throws to have its failure shown, or returns false when it has shown the failure itself (see `tryAction`). */
  run: () => unknown;
  /** The key of the notice for a user without the right. */
  refused?: string;
  /** The key of the notice for a failure of `run`, in place of the server's message. */
  failed?: string;
}

function ask(question: Question): Promise<unknown> {
  if (typeof question === 'function') return question();
  const { title, message, ...options } = question;
  return ConfirmDialog(title, message, options);
}

/** Checks the right, asks the user, runs the action and shows its failure. Never rejects; returns whether it ran. */
export async function confirmedAction({ right, question, run, refused, failed }: ConfirmedAction): Promise<boolean> {
  const isAllowed = () => {
    if (!right || right()) return true;
    if (refused) notify('error', refused);
    return false;
  };
  if (!isAllowed()) return false;
  try {
    await ask(question);
  } catch {
    return false;
  }
  return isAllowed() && tryAction(run, failed);
}
