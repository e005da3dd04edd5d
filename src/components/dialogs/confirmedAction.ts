import { notify } from '~/kernel/ports/notify';
import { ConfirmDialog } from './ConfirmDialog';
import type { ConfirmOptions } from './ConfirmOptions';

interface ConfirmedAction {
  /** Whether the user may do it; asked again after the question, which may stand for long. */
  right?: () => boolean;
  question: ConfirmOptions & { title: string; message?: string };
  run: () => unknown;
  /** The key of the notice for those who may not. */
  refused?: string;
}

/** Does something that the user has to be allowed and to confirm. Gives whether it was done; a failure of `run` is passed on. */
export async function confirmedAction({
  right = () => true,
  question: { title, message, ...options },
  run,
  refused,
}: ConfirmedAction): Promise<boolean> {
  const isAllowed = () => {
    if (right()) return true;
    if (refused) notify('error', refused);
    return false;
  };
  if (!isAllowed()) return false;
  try {
    await ConfirmDialog(title, message, options);
  } catch {
    return false;
  }
  if (!isAllowed()) return false;
  await run();
  return true;
}
