import { eventTable } from '../eventTable';

/** Failed answers of the older request layer: {code, url, response}. */
export const ServerCodesEvents = eventTable('server-codes', ['onCode']);
