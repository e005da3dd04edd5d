import $ from 'jquery';
import type { ReactNode } from 'react';
import { createRoot } from 'react-dom/client';
import { makeLogger } from '~/kernel/base/makeLogger';
import { ErrorBoundary } from './ErrorBoundary';

const logger = makeLogger('screen');
const GONE = 'screenGone';

// jQuery calls this `remove` hook when it discards an element. The React root in it must then be unmounted.
Object.assign($.event.special, { [GONE]: { remove: ({ handler }: { handler: () => void }) => handler() } });

/** Like `renderRoot`, but without `ScreenProviders`: for the login screen, which must load quickly. */
export function mountRoot(element: HTMLElement, node: ReactNode, onError?: (failure: unknown) => void): () => void {
  const root = createRoot(element, {
    onCaughtError: (failure) => logger.error('drawing failed', failure),
  });
  const end = () => root.unmount();
  $(element).on(GONE, end);
  root.render(<ErrorBoundary onError={onError}>{node}</ErrorBoundary>);
  return () => void $(element).off(GONE, end);
}
