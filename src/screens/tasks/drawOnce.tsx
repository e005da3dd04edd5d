import type { ReactNode } from 'react';
import { PerSession } from '~/components/root/PerSession';
import { renderRoot } from '~/components/root/renderRoot';

/**
 * Returns a function that draws a dialog at its first call. The dialog stays in the page, where it can fade out when it
 * closes. After an error the next call draws it anew.
 */
export function drawOnce(node: ReactNode, onError: () => void): () => void {
  let place: HTMLElement | undefined;
  return () => {
    if (place) return;
    const element = (place = document.body.appendChild(document.createElement('div')));
    renderRoot(element, <PerSession>{node}</PerSession>, () => {
      place = undefined;
      element.remove();
      onError();
    });
  };
}
