import { renderRoot } from '~/components/root/renderRoot';
import { IssueDialog } from './IssueDialog';
import { IssueDialogViewModel } from './IssueDialogViewModel';

let popupElement: HTMLElement | undefined;

/** Returns the task dialog, which is drawn at the first call and stays in the page. */
export function drawIssueDialog(): IssueDialogViewModel {
  const viewModel = IssueDialogViewModel.getInstance();
  if (!popupElement) {
    const element = document.body.appendChild(document.createElement('div'));
    popupElement = element;
    renderRoot(element, <IssueDialog viewModel={viewModel} />, () => {
      // The next call draws it anew.
      popupElement = undefined;
      element.remove();
      viewModel.close();
    });
  }
  return viewModel;
}
