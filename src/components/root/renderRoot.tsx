import type { ReactNode } from 'react';
import { mountRoot } from './mountRoot';
import { ScreenProviders } from './ScreenProviders';

/**
 * Draws a newer screen into an element of its own, with theme, dates and language. It ends with the function returned, or
 * when jQuery removes the element. What fails while drawing is logged and leaves the element empty.
 */
export const renderRoot = (element: HTMLElement, node: ReactNode, onError?: (failure: unknown) => void): (() => void) =>
  mountRoot(element, <ScreenProviders>{node}</ScreenProviders>, onError);
