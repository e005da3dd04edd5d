/** A popup makes the page under it inert, and a dialog hides all but itself from screen readers. */
const COVERED = '[inert], [aria-hidden=true]';

/** A row's menu or a popper neither covers nor locks the page, but takes the focus. */
const FOCUSED_LAYER = '[role=menu], [role=dialog]';

/** True if a popup, dialog or menu is open over `element`. Keys pressed at `focused` are then not meant for it. */
export const isCovered = (element: Element, focused: EventTarget | null): boolean =>
  element.closest(COVERED) !== null ||
  (focused instanceof Element && focused.closest(FOCUSED_LAYER)?.contains(element) === false);
