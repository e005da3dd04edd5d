import $ from 'jquery';
import type { ReactNode } from 'react';
import { renderRoot } from './renderRoot';

export interface MountedDialog {
  remove(): void;
  /** For a dialog that has been closed and fades out. */
  removeLater(): void;
}

/** Longer than a dialog takes to fade out. */
const REMOVED_AFTER_MS = 300;

/** Draws a dialog in an element of its own. Remove that before the same view model opens again. */
export function mountInBody(node: ReactNode, onError?: (failure: unknown) => void): MountedDialog {
  const place = document.body.appendChild(document.createElement('div'));
  renderRoot(place, node, onError);
  const remove = () => void $(place).remove();
  return { remove, removeLater: () => void setTimeout(remove, REMOVED_AFTER_MS) };
}
