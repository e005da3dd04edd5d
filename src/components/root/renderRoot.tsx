import { type ReactNode, useEffect } from 'react';
import { onEvents } from '~/kernel/base/onEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { LoadFailure } from '../lists/LoadFailure';
import { ErrorBoundary } from './ErrorBoundary';
import { mountRoot } from './mountRoot';
import { ScreenProviders } from './ScreenProviders';

/** What one user's data has broken is drawn again for the next user. */
function Retry({ onRetry }: { onRetry: () => void }) {
  useEffect(() => onEvents(CalverinEvents.onLogout, onRetry), [onRetry]);
  return <LoadFailure onRetry={onRetry} />;
}

const offerRetry = (retry: () => void) => <Retry onRetry={retry} />;

/**
 * Renders a newer screen into an element, with theme, dates and language. It is unmounted by the returned function, or
 * when jQuery removes the element. After a rendering error `onError` is called or, without one, the user can try again.
 */
export const renderRoot = (element: HTMLElement, node: ReactNode, onError?: (failure: unknown) => void): (() => void) =>
  mountRoot(
    element,
    <ScreenProviders>{onError ? node : <ErrorBoundary fallback={offerRetry}>{node}</ErrorBoundary>}</ScreenProviders>,
    onError,
  );
