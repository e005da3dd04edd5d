import type { Release } from '~/kernel/base/Release';
import { loadScreen } from '~/components/root/loadScreen';
import type { IssueDialogParams } from './IssueDialogViewModel';

let cancel: Release | undefined;

/** Opens a task in the task dialog, over whatever page is shown. The dialog's code is loaded with the first task. */
export function OpenEditTask(taskId: string, params?: IssueDialogParams): void {
  // Of two taps during the download only the later one counts.
  cancel?.();
  cancel = loadScreen(
    () => import('./drawIssueDialog'),
    ({ drawIssueDialog }) => {
      const dialog = drawIssueDialog();
      dialog.showDialog();
      void dialog.initData(taskId, params);
    },
    () => params?.onClose?.(null),
  );
}
