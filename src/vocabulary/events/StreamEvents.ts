import { eventTable } from '../eventTable';

/** The older stream. Both carry an entry of its queue: the one that is through, or the one that is being sent now, if any. */
export const StreamEvents = eventTable('stream', ['onCmdPublishDone', 'onCmdPublishFail']);
