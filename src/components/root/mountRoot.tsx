import $ from 'jquery';
import type { ReactNode } from 'react';
import { createRoot } from 'react-dom/client';
import { makeLogger } from '~/kernel/base/makeLogger';
import { ErrorBoundary } from './ErrorBoundary';

const logger = makeLogger('screen');
const GONE = 'screenGone';

// jQuery tells when it throws an element away; React would go on living in it.
Object.assign($.event.special, { [GONE]: { remove: ({ handler }: { handler: () => void }) => handler() } });

/** As `renderRoot`, without what screens usually find around them: for the login, which has to be there soon. */
export function mountRoot(element: HTMLElement, node: ReactNode, onError?: (failure: unknown) => void): () => void {
  const root = createRoot(element, {
    onCaughtError: (failure) => logger.error('drawing failed', failure),
  });
  const end = () => root.unmount();
  $(element).on(GONE, end);
  root.render(<ErrorBoundary onError={(failure) => onError?.(failure)}>{node}</ErrorBoundary>);
  return () => void $(element).off(GONE, end);
}
