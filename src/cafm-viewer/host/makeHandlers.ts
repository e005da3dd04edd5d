/*
 * Gives each interface its own full set of empty handlers, so the code that reports something can
 * call a handler without asking whether the host has set one.
 */
import type { HostHandlers } from './CafmHost';

const nothing = () => {};

/** Handlers that do nothing. Hosts replace them. */
export const makeHandlers = (): HostHandlers => ({
  OnError: nothing,
  OnSelect: nothing,
  OnDeselect: nothing,
  OnOver: nothing,
  OnClickObject: nothing,
  OnDblClickObject: nothing,
  onDocumentLoadComplete: nothing,
  onDocumentRenderComplete: nothing,
  OnLabelsLoaded: nothing,
  onLabelEditEnd: nothing,
  onShapeEditEnd: nothing,
  onShapeCreate: nothing,
  onCommandExecutionComplete: nothing,
  onBatchExecutionComplete: nothing,
});
