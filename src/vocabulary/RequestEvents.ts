import { eventTable } from './eventTable';

/** `tokenError` carries the server's error {code} when a request's token is not accepted. */
export const RequestEvents = eventTable('request', ['noAuthRequest', 'tokenError', 'serverErrorRequest']);
