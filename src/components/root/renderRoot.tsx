import type { ReactNode } from 'react';
import { LoadFailure } from '../lists/LoadFailure';
import { ErrorBoundary } from './ErrorBoundary';
import { mountRoot } from './mountRoot';
import { ScreenProviders } from './ScreenProviders';

const offerRetry = (retry: () => void) => <LoadFailure onRetry={retry} />;

/**
 * Renders a newer screen into an element, with theme, dates and language. It is unmounted by the returned function, or
 * when jQuery removes the element. A rendering error is logged. Then `onError` is called and the element stays empty or,
 * without `onError`, the user can try again.
 */
export const renderRoot = (element: HTMLElement, node: ReactNode, onError?: (failure: unknown) => void): (() => void) =>
  mountRoot(
    element,
    <ScreenProviders>{onError ? node : <ErrorBoundary fallback={offerRetry}>{node}</ErrorBoundary>}</ScreenProviders>,
    onError,
  );
