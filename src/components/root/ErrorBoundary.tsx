import { Component, type ReactNode } from 'react';

interface Props {
  children: ReactNode;
  onError?: (failure: unknown) => void;
  /** Takes the place of the screen. `retry` draws the screen again. */
  fallback?: (retry: () => void) => ReactNode;
}

/** Catches a rendering error, so that only this screen fails. */
export class ErrorBoundary<More = object> extends Component<Props & More, { hasFailed: boolean }> {
  override state = { hasFailed: false };

  static getDerivedStateFromError() {
    return { hasFailed: true };
  }

  override componentDidCatch(failure: unknown) {
    this.props.onError?.(failure);
  }

  override render() {
    const { children, fallback } = this.props;
    return this.state.hasFailed ? fallback?.(() => this.setState({ hasFailed: false })) : children;
  }
}
