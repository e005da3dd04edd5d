import { drawOnce } from '../drawOnce';
import { IssueDialog } from './IssueDialog';
import { IssueDialogViewModel } from './IssueDialogViewModel';

let draw: (() => void) | undefined;

export function drawIssueDialog(): IssueDialogViewModel {
  const viewModel = IssueDialogViewModel.getInstance();
  draw ??= drawOnce(<IssueDialog viewModel={viewModel} />, () => viewModel.close());
  draw();
  return viewModel;
}
