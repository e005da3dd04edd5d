import { busEvent, eventTable } from '../eventTable';
import type { Payloads } from '../payloads';

/** `ready` comes at the end of each start of the device file storage. */
export const FileApiEvents = eventTable('file-api', {
  ready: busEvent<[result: Payloads['filesReady']]>(),
});
