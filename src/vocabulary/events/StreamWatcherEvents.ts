import { eventTable } from '../eventTable';

/** `onReadyToSend`: the newer queue may go. Carries {isCmdFail}: whether the older stream has just failed at something. */
export const StreamWatcherEvents = eventTable('stream-watcher', ['onReadyToSend']);
