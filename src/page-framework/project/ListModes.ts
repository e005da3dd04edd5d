import type { Elements } from '../dom/dom';
import { CONST_MODE_EDIT, CONST_MODE_VIEW, setListMode } from '../lists/panel/setListMode';

const CONTAINER = '.def-list-container';

/** Switches between view mode and delete mode: per list container, or for the whole tab if it has none. */
export class ListModes {
  constructor(private readonly content: Elements) {}

  isDeleting(element: Elements): boolean {
    return Number(this.containerOf(element).attr('data-mode')) === CONST_MODE_EDIT;
  }

  startDeleting(element: Elements): void {
    setListMode(this.containerOf(element), CONST_MODE_EDIT);
  }

  /** Without an element, leaves delete mode in all containers. */
  stopDeleting(element?: Elements): void {
    const containers = element ? this.containerOf(element) : this.content.find(CONTAINER).add(this.content);
    setListMode(containers, CONST_MODE_VIEW);
    containers.find('.def-item-restore').removeClass('def-item-restore');
  }

  private containerOf(element: Elements): Elements {
    const container = element.closest(CONTAINER);
    return container.length ? container : this.content;
  }
}
