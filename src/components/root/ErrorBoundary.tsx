import { Component, type ReactNode } from 'react';

interface Props {
  children: ReactNode;
  onError: (failure: unknown) => void;
}

/** Catches a rendering error, so that only this screen goes blank. */
export class ErrorBoundary extends Component<Props, { hasFailed: boolean }> {
  override state = { hasFailed: false };

  static getDerivedStateFromError() {
    return { hasFailed: true };
  }

  override componentDidCatch(failure: unknown) {
    this.props.onError(failure);
  }

  override render() {
    return this.state.hasFailed ? null : this.props.children;
  }
}
