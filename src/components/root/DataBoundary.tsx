import { ErrorBoundary } from './ErrorBoundary';

interface Props {
  /** What the children show. */
  data: unknown;
}

/** Tries its children again when they get other data. */
export class DataBoundary extends ErrorBoundary<Props> {
  static getDerivedStateFromProps({ data }: Props, state: Partial<Props>) {
    return data === state.data ? null : { data, hasFailed: false };
  }
}
