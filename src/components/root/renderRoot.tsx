import type { ReactNode } from 'react';
import { mountRoot } from './mountRoot';
import { ScreenProviders } from './ScreenProviders';

/**
 * Renders a newer screen into an element, with theme, dates and language. It is unmounted by the returned function, or
 * when jQuery removes the element. A rendering error is logged and leaves the element empty.
 */
export const renderRoot = (element: HTMLElement, node: ReactNode, onError?: (failure: unknown) => void): (() => void) =>
  mountRoot(element, <ScreenProviders>{node}</ScreenProviders>, onError);
