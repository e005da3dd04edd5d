import { busEvent, eventTable } from '../eventTable';
import type { Payloads } from '../payloads';

/** The older stream of commands. */
export const StreamEvents = eventTable('stream', {
  /** Commands that were received for an entry, such as a user. */
  onStreamMessageGet: busEvent<[message: Payloads['streamMessage']]>(),
  onCmdPublishDone: busEvent<[sent: Payloads['streamQueueItem']]>(),
  /** The server has refused the command for good. `onCmdPublishDone` follows. */
  onCmdRefused: busEvent<[refused: Payloads['streamQueueItem']]>(),
  /** Carries the entry that is being sent now, if any. */
  onCmdPublishFail: busEvent<[current: Payloads['streamQueueItem'] | undefined]>(),
});
