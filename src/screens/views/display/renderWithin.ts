import type { ReactNode } from 'react';
import type { Release } from '~/kernel/base/Release';
import { renderRoot } from '~/components/root/renderRoot';

/**
 * Draws into an element that another React root may own. The returned function may be called from an effect of that root: what
 * was drawn disappears at once, but is unmounted later, since React cannot unmount one root while it works on another.
 */
export function renderWithin(container: HTMLElement, node: ReactNode): Release {
  const place = document.createElement('div');
  place.style.display = 'contents';
  container.append(place);
  const unmount = renderRoot(place, node);
  return () => {
    place.remove();
    queueMicrotask(unmount);
  };
}
