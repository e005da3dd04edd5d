import { eventTable } from '../eventTable';

/** `ready` carries the ready record of the device file storage, at the end of each of its starts. */
export const FileApiEvents = eventTable('file-api', ['ready']);
