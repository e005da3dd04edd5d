import { Component, type ReactNode } from 'react';

interface Props {
  children: ReactNode;
  onError: (failure: unknown) => void;
}

/** Keeps a failure of drawing inside its own screen, which stays empty. */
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
