import $ from 'jquery';
import type { ReactNode } from 'react';
import type { Release } from '~/kernel/base/Release';
import { renderRoot } from './renderRoot';

/** Longer than a dialog takes to fade out. */
const REMOVED_AFTER_MS = 300;

/** Draws a dialog in an element of its own. Releasing removes the element once the closed dialog has faded out. */
export function mountInBody(node: ReactNode, onError?: (failure: unknown) => void): Release {
  const place = document.body.appendChild(document.createElement('div'));
  renderRoot(place, node, onError);
  return () => void setTimeout(() => $(place).remove(), REMOVED_AFTER_MS);
}
