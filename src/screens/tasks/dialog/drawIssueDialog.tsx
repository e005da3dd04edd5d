import { drawOnce } from '../drawOnce';
import { IssueDialog } from './IssueDialog';
import { IssueDialogViewModel } from './IssueDialogViewModel';

const viewModel = IssueDialogViewModel.getInstance();
const draw = drawOnce(<IssueDialog viewModel={viewModel} />, () => viewModel.close());

export function drawIssueDialog(): IssueDialogViewModel {
  draw();
  return viewModel;
}
