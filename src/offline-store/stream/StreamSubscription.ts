import type { SocketWrapper } from './SocketWrapper';

/** Whose commands are wanted: usually those of the user. */
export interface StreamSubscription {
  id: string;
  type: string;
  /** Absent when the server is polled. */
  transport?: SocketWrapper;
  timerId?: ReturnType<typeof setTimeout>;
  ready: boolean;
}
