import { busEvent, eventTable } from '../eventTable';

export interface ReadySignal {
  /** The older stream has just failed at a command. */
  isCmdFail: boolean;
}

/** Orders the newer queue after the older stream. */
export const StreamWatcherEvents = eventTable('stream-watcher', {
  /** The newer queue may send. */
  onReadyToSend: busEvent<[signal: ReadySignal]>(),
});
