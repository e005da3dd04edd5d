import $ from 'jquery';
import type { ReactNode } from 'react';
import { createRoot } from 'react-dom/client';
import { makeLogger } from '~/kernel/base/makeLogger';
import { ErrorBoundary } from './ErrorBoundary';
import { ScreenProviders } from './ScreenProviders';

const logger = makeLogger('screen');
const GONE = 'screenGone';

// jQuery tells when it throws an element away; React would go on living in it.
Object.assign($.event.special, { [GONE]: { remove: ({ handler }: { handler: () => void }) => handler() } });

/**
 * Draws a newer screen into an element of its own, with theme, dates and language. It ends with the function returned, or
 * when jQuery removes the element. What fails while drawing is logged and leaves the element empty.
 */
export function renderRoot(element: HTMLElement, node: ReactNode, onError?: (failure: unknown) => void): () => void {
  const root = createRoot(element, {
    onCaughtError: (failure) => logger.error('drawing failed', failure),
  });
  const end = () => root.unmount();
  $(element).on(GONE, end);
  root.render(
    <ErrorBoundary onError={(failure) => onError?.(failure)}>
      <ScreenProviders>{node}</ScreenProviders>
    </ErrorBoundary>,
  );
  return () => void $(element).off(GONE, end);
}
