import type { Elements } from '../../dom/dom';

export const CONST_MODE_VIEW = 1;
export const CONST_MODE_EDIT = 2;

/** Switches a list between view mode and edit mode, which shows the delete buttons. */
export function setListMode(container: Elements, mode: number): void {
  container
    .attr('data-mode', mode)
    .toggleClass('def-delete-type', mode === CONST_MODE_EDIT)
    .toggleClass('def-view-type', mode === CONST_MODE_VIEW);
}
