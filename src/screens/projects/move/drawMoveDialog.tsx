import { dom } from '~/page-framework/dom/dom';
import { renderRoot } from '~/components/root/renderRoot';
import { ProjectsMoveDialog } from './ProjectsMoveDialog';
import type { ProjectsMoveViewModel } from './ProjectsMoveViewModel';

/** Returns the function that removes the dialog. */
export function drawMoveDialog(viewModel: ProjectsMoveViewModel, anchor: HTMLElement | null): () => void {
  const popup = dom.parse('<div class="project-move-popup"></div>').appendTo(document.body);
  renderRoot(popup[0]!, <ProjectsMoveDialog viewModel={viewModel} anchorEl={anchor} />, viewModel.onCloseDialog);
  return () => void popup.remove();
}
